#include "engine/text/TextTags.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/pictures/Sprite.h"
#include "engine/text/Font.h"

using namespace engine;

namespace {

// "one{b}two{bi #ff0000}three{}four": the text with what holds for it where that changes.
std::string Describe(const TaggedText& text) {
    std::string result, before;
    for (size_t i = 0; i < text.stretches.size(); ++i) {
        const auto& [first, marks] = text.stretches[i];
        size_t end = i + 1 < text.stretches.size() ? text.stretches[i + 1].first : text.characters.size();
        if (size_t(first) == end) continue;
        std::string now;
        for (auto [letter, is] :
             {std::pair{'b', marks.bold}, {'i', marks.italic}, {'u', marks.underline}, {'n', marks.unbroken}}) {
            if (is) now += letter;
        }
        if (marks.color) now += fmt::format("#{:08x}", marks.color->Packed());
        if (marks.size.unit != TagLength::None)
            now += fmt::format("size {}:{}", int(marks.size.unit), marks.size.value);
        if (marks.raise.unit != TagLength::None)
            now += fmt::format("raise {}:{}", int(marks.raise.unit), marks.raise.value);
        if (marks.align) now += fmt::format("align {}", int(*marks.align));
        if (marks.font) now += marks.font->Name();
        if (marks.sprite) now += marks.sprite->name + (marks.tinted ? " tinted" : "");
        if (now != before) result += "{" + now + "}";
        before = now;
        result += Encode({text.characters.data() + first, end - size_t(first)});
    }
    return result;
}

}   // namespace

// Texts nest their tags wrongly, leave them open and close what nobody opened. Nothing of that is ever seen.
TEST(TextTags, AreReadAndNeverShow) {
    struct Case {
        const char *text, *expected;
    };
    LogWatch log;
    for (auto [text, expected] : {
             Case{"no tags", "no tags"},
             Case{"one<b>two<i>three</b>four</i>five", "one{b}two{bi}three{i}four{}five"},
             Case{"<b><b>twice</b>still</b>no more", "{b}twicestill{}no more"},
             Case{"a</b></color></size></font></i>b<b>c", "ab{b}c"},
             Case{"<color=#f00>red<#00f>blue</color>red</color>none",
                  "{#ff0000ff}red{#ffff0000}blue{#ff0000ff}red{}none"},
             Case{"<COLOR=\"yellow\">loud</COLOR> <color=#0000ff80>faint", "{#ff04ebff}loud{} {#80ff0000}faint"},
             Case{"<color=#f00>a<color=nonsense>b</color>c</color>d", "{#ff0000ff}abc{}d"},
             Case{"<size=12>a<size=120%>b<size=+=4>c</size></size></size>d", "{size 1:12}a{size 3:120}b{size 4:4}c{}d"},
             Case{"<voffset=-0.1em>low</voffset>", "{raise 2:-0.1}low"},
             Case{"a<br>b<nobr>c d</nobr>", "a\nb{n}c d"},
             Case{"<align=center>middle</align>", "{align 1}middle"},
             Case{"<font=\"Quicksand\">Title</font>", "{Quicksand}Title"},
             Case{"<sprite=4>12<sprite name=refine_double_chevron tint=1>",
                  "{EmojiOne_4}\uFFFC{}12{refine_double_chevron tinted}\uFFFC"},
             Case{"a < b > c, 3 <4>, <unknown>, <b", "a < b > c, 3 <4>, <unknown>, <b"},
             Case{"<<b>bold</b>", "<{b}bold"},
         }) {
        SCOPED_TRACE(text);
        TaggedText tagged;
        tagged.Read(text, {});
        EXPECT_EQ(Describe(tagged), expected);
    }
    EXPECT_TRUE(log.Lines().empty());

    TaggedText name;
    name.Read("<size=900>I am a player", {.tags = false});
    EXPECT_EQ(Describe(name), "<size=900>I am a player");
}

TEST(TextTags, MissingPicturesAreSeen) {
    LogWatch log;
    TaggedText tagged;
    tagged.Read("<sprite=4711> and <sprite=4711>", {});
    EXPECT_EQ(Describe(tagged), "{missing}\uFFFC{} and {missing}\uFFFC");
    EXPECT_EQ(log.Count("4711"), 1);
}

TEST(TextTags, CapitalsFollowTheLanguage) {
    TaggedText tagged;
    tagged.Read("<i>title é</i>", {.upperCase = true});
    EXPECT_EQ(Describe(tagged), "{i}TITLE É");
    SetTextLanguage("tr");
    tagged.Read("title", {.upperCase = true});
    EXPECT_EQ(Describe(tagged), "TİTLE");
}
