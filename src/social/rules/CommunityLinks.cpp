/*
 * Reads the links that lead out of the game from the "links" data, and decides which are shown and
 * what they still pay. All reads the rows once and keeps them for the whole run. Address is worked
 * out anew on each call from settings or server variables, so whether a link is shown, and its
 * reward, can change while the game runs.
 */
#include "social/rules/CommunityLinks.h"

#include "core/Settings.h"
#include "engine/system/Resources.h"
#include "online/rules/live/GlobalVars.h"
#include "rewards/rules/ClaimRecord.h"

namespace game {

using namespace engine;

namespace {

CommunityLink ReadLink(const DataNode& row) {
    using enum CommunityLink::Kind;
    // The row's key is the tab, and its first word the link's name.
    CommunityLink link{.name = row.Word(1), .tab = row.Key()};
    for (const DataNode& line : row.Children()) {
        const std::string& key = line.Key();
        // The comma keeps both assignments under the one condition.
        if (key == "setting") link.setting = line.Word(1), link.path = line.Word(2);
        else if (key == "variable") link.variable = line.Word(1);
        else if (key == "icon") link.icon = line.Word(1);
        else if (key == "buttons") link.refusal = line.Word(1), link.confirmation = line.Word(2);
        else if (key == "reward") link.reward = line.Int(1);
        else if (key == "insists") link.insists = true, link.hasCross = false;
        else if (key == "no_cross") link.hasCross = false;
        else if (key == "qr_code") link.kind = QrCode;
        else if (key == "search") link.kind = Search;
        else if (key == "direct") link.kind = Direct;
        else line.Report("a link has no such line; it is passed over");
    }
    return link;
}

}   // namespace

const std::vector<CommunityLink>& CommunityLink::All() {
    static const std::vector<CommunityLink> links = [] {
        std::vector<CommunityLink> read;
        for (const DataNode& row : *resources().Data("links")) read.push_back(ReadLink(row));
        return read;
    }();
    return links;
}

bool CommunityLink::HasAny(std::string_view tab) {
    return std::ranges::any_of(All(), [tab](const CommunityLink& link) { return link.tab == tab && link.IsShown(); });
}

std::string CommunityLink::Address() const {
    // A named variable takes the setting's place, even if it is empty. The path is added only to
    // an address that isn't, so a path alone never makes a link.
    std::string address = variable.empty() ? Setting(setting) : Server::GlobalVars::Get(variable);
    return address.empty() ? "" : address + path;
}

bool CommunityLink::IsShown() const { return !Address().empty() || Server::GlobalVars::vars->contains(variable); }

int CommunityLink::UnclaimedReward() const {
    // A link that is shown without an address counts 0 here, as does one already claimed.
    bool isDue = reward > 0 && !Address().empty() && ClaimRecord::CanRecord(name) && !ClaimRecord::IsVisitClaimed(name);
    return isDue ? reward : 0;
}

int CommunityLink::UnclaimedRewards() {
    int sum = 0;
    for (const CommunityLink& link : All()) sum += link.UnclaimedReward();
    return sum;
}

}   // namespace game
