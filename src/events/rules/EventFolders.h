#pragma once

#include "items/EventData.h"
#include "text/DialogCollection.h"

namespace engine {
class DataNode;
}

namespace game {

// What only the scene of an event needs. Unlocks and popups answer to the purchase of an item.
struct Lte_PrefabData {
    std::string lteName;
    DialogCollection startScene, endScene;
    std::string finalCSInfo;   // the badge that ends the event's story

    struct CurrencyUnlock {
        std::string itemKey;
        int currency;   // currencies count from 0
        std::string icon;
    };
    struct SoundUnlock {
        std::string itemKey, soundId;
    };
    struct KnowledgeUnlock {
        std::string itemKey, localizationKeyTop, localizationKeyBottom;
    };
    struct Popup {
        std::string trigger, localizationKey;
    };
    // Words below a tile that the player owns. They go when the player owns another certain item.
    struct TileCaption {
        std::string name, itemKey, untilKey;
    };
    std::vector<CurrencyUnlock> currencyUnlocks;
    std::vector<SoundUnlock> soundUnlocks;
    std::vector<KnowledgeUnlock> knowledgeUnlocks;
    std::vector<Popup> popups;
    std::vector<TileCaption> captions;
    bool announcesGenerators = false, announcesTrophies = false;   // each purchase of such an item gets a card
};

// The events that the game has: a folder of content/events for each. LteServer::FindData looks among their records.
namespace MasterLtEDatabase {

// All records with their missions, by their keys. They are read once.
const std::vector<LTEData>& lteData();
std::vector<LTEData> ReadFolders(const std::filesystem::path& parent);
LTEData ReadRecord(const engine::DataNode& record, RankRule missions);

std::filesystem::path FolderOf(std::string_view key);
std::optional<Lte_PrefabData> FindLtePrefabData(std::string_view key);

}   // namespace MasterLtEDatabase

}   // namespace game
