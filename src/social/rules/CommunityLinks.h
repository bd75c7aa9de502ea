#pragma once

namespace game {

// A button that leads out of the game: a row of content/links.txt.
struct CommunityLink {
    enum class Kind {
        Page,     // a panel explains it and asks
        QrCode,   // the panel also shows the address as a code, for a phone
        Search,   // nothing opens: the player is told where to search for the game
        Direct,   // opens without a question
    };

    std::string name;   // also the key of its claim in the save
    std::string tab;    // the tab of the settings that shows the link
    Kind kind = Kind::Page;
    std::string setting, path, variable;   // where the link's address comes from
    std::string icon;
    std::string refusal = "w_later", confirmation = "w_join_btn";
    bool insists = false;   // a click beside the panel doesn't close it
    bool hasCross = true;   // the panel has a cross that closes it
    int reward = 0;         // Varadodiz, once

    static const std::vector<CommunityLink>& All();
    static bool HasAny(std::string_view tab);   // whether a tab has a link that is shown
    // What the player can still get from the links that are shown.
    static int UnclaimedRewards();

    // The address that the link opens. Empty while nobody has set one: then the link pays nothing.
    std::string Address() const;
    // A link without an address is shown only if its variable is there, though empty: it announces what is to come.
    bool IsShown() const;
    int UnclaimedReward() const;
    std::string Term(std::string_view ending) const { return fmt::format("link_{}_{}", name, ending); }
};

}   // namespace game
