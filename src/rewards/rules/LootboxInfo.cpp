/*
 * Reads the table of boxes and answers questions about it. Read takes each block with a valid
 * heading as one box and hands its lines to ReadLine, which fills the fields by the line's first
 * word. All loads the table at the first call and keeps it, and Find searches that list.
 */
#include "rewards/rules/LootboxInfo.h"

#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "rewards/rules/Reward.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"

using namespace engine;

namespace game {

namespace {

void ReadLine(LootboxInfo& box, const DataNode& line) {
    using enum LootboxInfo::ValueType;
    const std::string& key = line.Key();
    auto number = [&](size_t index) { return float(line.Number(index)); };
    // The last word decides how values count: "currency 5 10 fixed" is Fixed, and without that
    // word the line is RankMultiplier. Lines whose values have no such type ignore it.
    LootboxInfo::ValueType type = line.Word(line.Size() - 1) == "fixed" ? Fixed : RankMultiplier;

    if (key == "name") {
        box.locText = line.Word(1);
        box.stackedLocText = line.Word(2);
    } else if (key == "series") {
        box.series = line.Int(1);
    } else if (key == "price") {
        box.purchaseCost = line.Int(1);
    } else if (key == "store") {
        box.isInStore = true;
        box.requiredRank = line.Int(1);
    } else if (key == "currency") {
        box.mutagenValueType = type;
        box.minMutagenValue = number(1);
        box.maxMutagenValue = number(2);
    } else if (key == "cards") {
        box.cardValueType = type;
        box.cardValue = number(1);
    } else if (key == "epic") {
        box.epicCardValueType = type;
        box.epicChance = number(1);
        box.epicCardValue = line.Int(2);
    } else if (key == "rare") {
        box.rareCardValueType = type;
        box.rareChance = number(1);
        box.rareCardValue = line.Int(2);
    } else if (key == "draws") {
        box.epicDraws = line.Int(1);
        box.mostRareDraws = line.Int(2);
    } else if (key == "unique") {
        box.maxUniqueCards = line.Int(1);
        // The second and third number may be left out; the box then keeps the value it had.
        box.minUniqueRecentCard = line.Int(2, box.minUniqueRecentCard);
        box.maxUniqueRareCards = line.Int(3, box.maxUniqueRareCards);
    } else if (key == "capped") {
        box.isDuplicateCapped = true;
    } else if (key == "fragments") {
        box.constellationChance = number(1);
        box.constellationAmount = line.Int(2);
    } else {
        line.Report("a box has no such thing");
    }
}

}   // namespace

std::vector<LootboxInfo> LootboxInfo::Read(const DataFile& file) {
    std::vector<LootboxInfo> boxes;
    for (const DataNode& heading : file) {
        // A heading has the form: box, id, simulation. If it is wrong or its id is taken, the
        // lines below it are not read, so the first box of an id wins.
        std::optional<SimulationOrigin> simulation = MemberNamed<SimulationOrigin>(heading.Word(2));
        if (heading.Key() != "box" || !simulation) {
            heading.Report("a box begins with \"box\", its id and its simulation");
        } else if (std::ranges::count(boxes, heading.Word(1), &LootboxInfo::id) > 0) {
            heading.Report("another box has this id, and only that one counts");
        } else {
            // The reference holds until the next emplace_back, which may move the boxes, so it is
            // used just within this round.
            LootboxInfo& box = boxes.emplace_back(heading.Word(1), *simulation);
            for (const DataNode& line : heading.Children()) ReadLine(box, line);
            // These two checks report, but the box stays in the list with the values it has.
            if (box.maxUniqueCards < 1) heading.Report("a box holds at least one kind of card");
            if (box.maxMutagenValue < box.minMutagenValue) heading.Report("its most currency is less than its least");
        }
    }
    return boxes;
}

const std::vector<LootboxInfo>& LootboxInfo::All() {
    // The list doesn't change after loading, so the pointers that Find gives out stay valid.
    static const std::vector<LootboxInfo> boxes = Read(DataFile::Load(ContentFolder() / "tables/lootboxes.txt"));
    return boxes;
}

const LootboxInfo* LootboxInfo::Find(std::string_view id) {
    auto box = std::ranges::find(All(), id, &LootboxInfo::id);
    return box == All().end() ? nullptr : &*box;
}

std::string LootboxInfo::GetDisplayName(bool newLine) const {
    // Without a stacked text the plain one serves for both forms, and a box with no text at all
    // shows its id.
    const std::string& term = newLine && !stackedLocText.empty() ? stackedLocText : locText;
    return term.empty() ? id : LocalizedCase::CapitalizeFirstLocalized(LocalizedUiText::Get(term));
}

const Sprite* LootboxInfo::sprite() const { return Reward::Of(Reward::Kind::Lootbox).Icon(id); }

}   // namespace game
