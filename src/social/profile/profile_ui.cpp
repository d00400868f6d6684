/*
 * Fills the profile tab with a player's name, level, experience, family, IQ, date and icons.
 * SetInfo sets everything from one record and leaves the experience bar to ShowExperience. Reset
 * empties only the part that would show most as the card closes.
 */
#include "social/profile/profile_ui.h"

#include "core/rules/helper.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/date_time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/notes/introduction.h"
#include "social/profile/character_infomation.h"

REFLECT(Profile_UI, Component,
        FIELDS(Name, Level, NowExp, Exp, NextExp, FamName, IQ, CreationDate, RankIcon, GenderIcon, ExpGauge,
               m_Introduction))

static std::string DayOfYear(const std::string& date) {
    std::optional<DateTime> day = DateTime::TryParseServerText(date);
    return day && *day != DateTime::MinValue() ? fmt::format("{:02}.{:02}", day->Month(), day->Day()) : "";
}

void Profile_UI::SetInfo(const CharacterInfomation& info, bool isOwn) {
    int brooch = info.Char.m_BroochID;
    // A worn brooch takes the place of the rank icon; 0 means none.
    RankIcon->SetTexture_Icon(brooch ? TableManager::GetBroochABInfo(brooch)
                                     : Helper::GetRankIconString(info.LadderRank));
    Name->SetText(info.Name);
    Level->SetText(fmt::format("Lv.{}", info.Level));
    ShowExperience(info.Level, info.Exp);
    m_Introduction->Show(info.Introduce, isOwn);
    FamName->SetText(info.FamName);
    IQ->SetText(std::to_string(info.CurrentIQ));
    CreationDate->SetText(DayOfYear(info.CreationDate));
    bool isWoman = info.Char.Gender() == GENDER::FEMALE;
    GenderIcon->SetSpriteName(isWoman ? "cha_tag_female" : "cha_tag_male");
}

void Profile_UI::ShowExperience(int level, int experience) {
    // The table holds totals from the start of the game. With 100 for this level, 250 for the next
    // and 160 earned, the labels show 60 and 150 and the gauge is at 0.4. A -1 for the next level
    // marks the last one.
    int current = BinaryDataReader::GetExp(level), next = BinaryDataReader::GetExp(level + 1);
    bool isLast = next == -1;
    NowExp->SetText(isLast ? "" : std::to_string(experience - current));
    NextExp->SetText(isLast ? "" : std::to_string(next - current));
    // Equal or falling table values count as full, which also keeps the division away from zero.
    ExpGauge->SetFillAmount(isLast || next <= current ? 1 : float(experience - current) / float(next - current));
    Exp->SetText(isLast ? "MAX" : "/");
    // "MAX" needs more room than the slash between the two numbers.
    Exp->SetWidth(isLast ? 66 : 20);
}

void Profile_UI::Reset() {
    for (const auto& label : {Name, Level, NowExp, NextExp}) label->SetText("");
    ExpGauge->SetFillAmount(0);
}

void Profile_UI::ChangeIntroduce(const std::string& text) {
    m_Introduction->Show(text, true);
}
