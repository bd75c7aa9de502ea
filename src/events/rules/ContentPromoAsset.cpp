#include "events/rules/ContentPromoAsset.h"

#include "core/TimeStamp.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/system/Resources.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"

namespace game {

using namespace engine;
using LocalizedUiText::Format;
using LocalizedUiText::Get;
using enum ContentPromoAsset::ReleaseTimerType;

namespace {

std::string ComingSoon() { return Utility::CapitalizeFirstLetter(Get("w_coming_soon")); }

// "03/15/2026 17 30"
std::optional<TimePoint> DateOf(const DataNode& line) {
    std::optional<TimePoint> day = ReadTimeStamp(line.Word(1) + " 00:00:00");
    if (!day) line.Report(fmt::format("\"{}\" is not a date", line.Word(1)));
    return day ? std::optional(*day + 3600_s * line.Int(2) + 60_s * line.Int(3)) : std::nullopt;
}

template <class Enum>
void ReadMember(Enum& value, const DataNode& line) {
    value = line.Member<Enum>(1).value_or(value);
}

void ReadLine(ContentPromoAsset& promo, const DataNode& line) {
    const std::string &key = line.Key(), &word = line.Word(1);
    if (key == "title") promo.title = word;
    else if (key == "subtitle") promo.subtitle = word;
    else if (key == "description") promo.description = word;
    else if (key == "banner") promo.bannerImage = word;
    else if (key == "order") promo.sortingOrder = line.Int(1);
    else if (key == "hidden") promo.hide = true;
    else if (key == "panel") promo.hasExplorationPanel = true;
    else if (key == "leads_to") promo.itemId = word, promo.comingSoonNodeID = line.Word(2);
    else if (key == "opens") promo.URL = word;
    else if (key == "timer") ReadMember(promo.releaseTimerType, line);
    else if (key == "release") promo.releaseDate = DateOf(line);
    else if (key == "end") promo.endDate = DateOf(line);
    else if (key == "says") promo.customText = word;
    else if (key == "dates") ReadMember(promo.displayType, line);
    else if (key == "with_year") promo.alwaysDisplayYear = true;
    else if (key == "live") promo.live = true;
    else line.Report(fmt::format("a promotion has no \"{}\"", key));
}

}   // namespace

std::string CountdownText(double seconds) {
    return seconds < LONGEST_COUNTDOWN ? Format("lte0_countdown", Utility::FormatTimeExtraShort(std::max(seconds, 0.0)))
                                       : ComingSoon();
}

std::string ContentPromoAsset::TimeLine(TimePoint now, bool onBanner) const {
    if (releaseTimerType == None) return "";
    if (releaseTimerType == Custom_String)
        return onBanner ? Utility::CapitalizeFirstLetter(Get(customText)) : Get(customText);
    if (releaseTimerType == Live_OR_ComingSoon)
        return live ? Utility::CapitalizeFirstLetter(Get("w_live")) : ComingSoon();

    bool hasEnd = releaseTimerType == Run_Dates || releaseTimerType == Countdown_To_End;
    if (!releaseDate || (hasEnd && !endDate)) return ComingSoon();
    auto write = [this](TimePoint date) { return Utility::FormatPromoDate(date, displayType, alwaysDisplayYear); };
    if (releaseTimerType == Display) return write(*releaseDate);
    if (releaseTimerType == Run_Dates) return write(*releaseDate) + " - " + write(*endDate);
    if (releaseTimerType == Countdown || now < *releaseDate) return CountdownText((*releaseDate - now).Seconds());
    if (now < *endDate) return Format("w_endsin", Utility::FormatTimeExtraShort((*endDate - now).Seconds()));
    return Format("w_ended", Utility::FormatPromoDate(*endDate, Utility::ReleaseTimerDisplay::Long_Date_With_Time,
                                                      alwaysDisplayYear));
}

std::string ContentPromoAsset::GlitchId() const {
    for (const char* kind : {"item", "tech"}) {
        if (itemId.find(kind) != itemId.npos) return ReplaceAll(itemId, kind, "glitch");
    }
    return "";
}

std::vector<ContentPromoAsset> ContentPromoAsset::Read(const DataFile& file) {
    std::vector<ContentPromoAsset> promos;
    for (const DataNode& node : file) {
        ContentPromoAsset promo{.promoName = node.Word(1), .title = node.Word(1)};
        for (const DataNode& line : node.Children()) ReadLine(promo, line);
        if (!promo.hide) promos.push_back(std::move(promo));
    }
    std::ranges::stable_sort(promos, std::greater(), &ContentPromoAsset::sortingOrder);
    return promos;
}

std::vector<ContentPromoAsset> ContentPromoAsset::LoadAll() { return Read(*resources().Data("events/promotions")); }

}   // namespace game
