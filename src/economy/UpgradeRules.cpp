/*
 * Turns the lines of economy/upgrades.txt into functions that compute an upgrade's factor. The
 * first Find loads the table: Parse strips the rounding, replaces the counter's name by k and
 * looks up the remaining text in FORMS. Find then picks a rule by group and id pattern, falling
 * back to a common one, and Value calls its function and rounds the result. Rules live as long as
 * the program, so callers may keep references to them.
 */
#include "economy/UpgradeRules.h"

#include "economy/IdPattern.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

namespace {

using Big = BigNumber;

// All formulas that there are. "k" stands for the counter that a line names.
struct NamedForm {
    std::string_view text;
    BigNumber (*form)(double p, double n, BigNumber k);
};
// The bounds in k^p and in the max forms keep a counter at 0 from turning the factor into 0.
constexpr NamedForm FORMS[] = {
    {"(1+p)^n", [](double p, double n, Big) { return Pow(Big(1 + p), n); }},
    {"1+p", [](double p, double, Big) { return Big(1 + p); }},
    {"1+p*n", [](double p, double n, Big) { return Big(1 + p * n); }},
    {"1+p*k", [](double p, double, Big k) { return 1 + p * k; }},
    {"1+p*n*k", [](double p, double n, Big k) { return 1 + p * n * k; }},
    {"max(1,p*k)", [](double p, double, Big k) { return Max(1, p * k); }},
    {"(1+p)^k", [](double p, double, Big k) { return Pow(Big(1 + p), k); }},
    {"(1+p*n)^k", [](double p, double n, Big k) { return Pow(Big(1 + p * n), k); }},
    {"k^p", [](double p, double, Big k) { return k > 1 ? Pow(k, p) : 1; }},
    {"(1+p*n)*2^k", [](double p, double n, Big k) { return (1 + p * n) * Pow(Big(2), k); }},
    {"min(1+p*k,1000)", [](double p, double, Big k) { return Min(1 + p * k, 1000); }},
    {"max(1,(1+p*n)*k)", [](double p, double n, Big k) { return Max(1, (1 + p * n) * k); }},
};

// isalpha is undefined for most negative values, which a plain char may have.
bool IsLetter(char c) { return std::isalpha((unsigned char)c); }

}   // namespace

struct UpgradeRuleTable {
    struct Line {
        UpgradeRule rule;
        std::vector<std::string> patterns;
    };
    std::map<std::string, std::vector<Line>, std::less<>> groups;
    UpgradeRule common = *UpgradeRule::Parse("(1+p)^n");

    UpgradeRuleTable() {
        common.decimals = 3;
        for (const engine::DataNode& group : engine::DataFile::Load(engine::ContentFolder() / "economy/upgrades.txt")) {
            for (const engine::DataNode& node : group.Children()) {
                std::optional<UpgradeRule> rule = UpgradeRule::Parse(node.Key());
                if (!rule) {
                    node.Report("there is no such formula, or no such counter");
                    continue;
                }
                // A heading may set the decimals of its lines, but a formula inside round2() keeps
                // its 2.
                if (rule->decimals > 2 && group.Word(1) == "decimals") rule->decimals = group.Int(2);
                // A heading that occurs twice adds to the same group.
                Line& line = groups[group.Key()].emplace_back(*rule);
                for (size_t i = 1; i < node.Size(); ++i) line.patterns.push_back(node.Word(i));
            }
        }
    }
};

std::optional<UpgradeRule> UpgradeRule::Parse(std::string formula) {
    UpgradeRule rule;
    constexpr std::string_view ROUND2 = "round2(";
    if (formula.starts_with(ROUND2) && formula.ends_with(')')) {
        formula = formula.substr(ROUND2.size(), formula.size() - ROUND2.size() - 1);
        rule.decimals = 2;
    }
    // The counter is the one word that is neither "p" nor "n", nor a function.
    for (auto begin = formula.begin(); (begin = std::find_if(begin, formula.end(), IsLetter)) != formula.end();) {
        auto end = std::find_if_not(begin, formula.end(), IsLetter);
        std::string word(begin, end);
        if (word.size() > 1 && word != "min" && word != "max") {
            rule.counter = engine::MemberNamed<Counter>(word);
            if (!rule.counter) return {};
            formula.replace(begin, end, "k");
            // The replacement invalidates begin, so the search cannot go on. A second counter
            // stays in the text, which then fits no form.
            break;
        }
        begin = end;
    }
    auto found = std::ranges::find(FORMS, formula, &NamedForm::text);
    if (found == std::end(FORMS)) return {};
    rule.form = found->form;
    return rule;
}

const UpgradeRule& UpgradeRule::Find(std::string_view group, std::string_view id) {
    static const UpgradeRuleTable table;
    auto lines = table.groups.find(group);
    if (lines == table.groups.end()) return table.common;
    // Order counts: of several lines in a group that fit the id, the first one wins.
    for (const auto& [rule, patterns] : lines->second)
        for (const std::string& pattern : patterns)
            if (FitsPattern(pattern, id)) return rule;
    return table.common;
}

BigNumber UpgradeRule::Value(double p, double n, const Counters& counters) const {
    // With the common rule, p = 0.05 and n = 3 give 1.05^3 = 1.157625, rounded to 1.158.
    return Round(form(p, n, counter ? counters[*counter] : BigNumber()), decimals);
}

}   // namespace game
