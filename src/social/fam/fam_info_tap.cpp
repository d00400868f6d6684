/*
 * Fills a fam's first tab from the fam that FamManager holds and decides which buttons for
 * joining, leaving and managing it are offered. A full update writes the texts, the gauge and then
 * the buttons. The two events refresh the buttons alone, by comparing the player's standing with
 * the fam on show.
 */
#include "social/fam/fam_info_tap.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_texts.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "social/fam/fam_manager.h"

REFLECT(FamInfoTap, Component,
        FIELDS(FamName, FamMaster, MemberCount, Day, Point, m_PointGauge, m_JoinButton, m_JoinCancelButton,
               m_LeaveButton, m_BreakUpButton, m_OptionButton))

// Whoever is taken in or sent out while the window is open sees it on the buttons.
void FamInfoTap::OnCreate() {
    EventHub::OnFamButtonUpdate.Add(this, &FamInfoTap::UpdateButton);
    EventHub::OnChangePlayerInfo.Add(this, &FamInfoTap::UpdateButton);
}

void FamInfoTap::UpdateFamInfo() {
    const FamInfo& fam = FamManager::Inst()->m_FamInfo;
    FamName->SetText(TextManager::GetText(TextEnum::Fam_FamGrade, fam.Level, fam.FamName));
    FamMaster->SetText(fam.FamMasterName);
    Day->SetText(fam.OrganizationDay.ToString("yyyy.MM.dd"));
    MemberCount->SetText(fmt::format("{} / {}", fam.NowMemberCount, fam.MaxMemberCount));
    ShowPoints();
    UpdateButton();
}

void FamInfoTap::ShowPoints() {
    const FamInfo& fam = FamManager::Inst()->m_FamInfo;
    // The table holds running totals, so progress counts from the current level's own threshold.
    // With thresholds of 1000 and 3000, a fam with 1500 points shows "500 / 2,000" and a gauge at
    // 0.25.
    int next = BinaryDataReader::GetFamExp(fam.Level + 1), current = BinaryDataReader::GetFamExp(fam.Level);
    // At the highest level there is no next threshold to measure against, so this returns before
    // the subtraction and division below.
    if (next == -1) {
        Point->SetText("Max");
        return m_PointGauge->Set(1);
    }
    int done = fam.NowFamPoint - current, all = next - current;
    using CustomFunction::ConvertToStringWithComma;
    Point->SetText(fmt::format("{} / {}", ConvertToStringWithComma(done), ConvertToStringWithComma(all)));
    m_PointGauge->Set(float(done) / float(all));
}

void FamInfoTap::UpdateButton() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    const FamInfo& fam = FamManager::Inst()->m_FamInfo;
    // isOwn alone doesn't prove membership: an applicant's m_FamUID also names the fam applied to.
    // Hence the extra m_IsFam and TieToFam tests.
    bool isOwn = player.m_FamUID == fam.FamUID, isMaster = player.m_IsFam && player.m_UID == fam.MasterUID;
    m_JoinButton->SetActive(!player.m_IsFam && !isOwn);
    m_JoinCancelButton->SetActive(player.TieToFam() == FamTie::Applied && isOwn);
    m_LeaveButton->SetActive(player.m_IsFam && isOwn && !isMaster);
    m_BreakUpButton->SetActive(isMaster);
    m_OptionButton->SetActive(isMaster);
}
