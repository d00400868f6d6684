/*
 * Fills one player's row of the result from a ResultSlot. SetInfo drives the rest: it writes name,
 * gains, badges and marks at once, then starts a coroutine that brings the prize in after the
 * popup. The room, the server and the mode decide what is visible. SetWinner overwrites the rank
 * picture that SetInfo may have set, so it has to come after it.
 */
#include "play/result/result_bar.h"

#include "app/resources_file_define.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_texts.h"
#include "core/rules/game_mode.h"
#include "core/widgets/texture_asset.h"
#include "games/game_records.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/launch/game_song.h"
#include "play/result/result_player_score.h"
#include "play/result/reward_popups.h"
#include "play/row/mode_result.h"

REFLECT(Result_UserBadge, Component)
REFLECT(Result_RankingMatch, Component, FIELDS(RankPointLabel))
REFLECT(Result_Bar, Component,
        FIELDS(m_Nickname, m_EXP, m_Beat, m_Score, m_Badge, m_RankingMatch, m_Rank, m_ItemBG, m_LevelUp, m_Magic,
               m_GoodsIcon, m_Ace, m_ItemIcon, m_Item))

bool IsOnQuizServer() {
    return Server::Inst() && Server::Inst()->currentServer() == ServerType::Quiz;
}

void Result_UserBadge::SetInfo(const ResultSlot& row) {
    // The flag bit of each child, in child order, so this array and the badge children have to
    // stay in step: child 4 shows bit 9.
    constexpr int BITS[] = {4, 5, 6, 7, 9, 10, 11, 12, 14};
    for (size_t i = 0; i < std::size(BITS); ++i) {
        bool isMagic = ResultFlag(BITS[i]) == ResultFlag::MagicBonus && row.Has(ResultFlag::Magic);
        // Badges are only turned on here, so they have to start out transparent.
        if (row.Flag[BITS[i]] || isMagic) Object().Child(i).Get<Sprite>()->SetAlpha(1);
    }
}

void Result_RankingMatch::SetRankPoint(uint32_t points, uint32_t gained) {
    RankPointLabel->SetText(fmt::format("{}[f4ff3d] (+{})", points, gained));
}

std::string Result_Bar::NameOf(const ResultSlot& row) {
    // An NPC is marked by a special level value, so this test has to come before the level is used
    // as a number.
    if (row.Level == ResultSlot::NPC_LEVEL) return "NPC. " + row.Name;
    // The row still carries the old level: Level 9 with the flag gives "Lv.10". As this stands
    // before the test for 0, it also turns level 0 into "Lv.1".
    if (row.Has(ResultFlag::LevelUp)) return fmt::format("Lv.{}  {}", row.Level + 1, row.Name);
    if (row.Level == 0) return row.Name;
    return fmt::format("{}.{}  {}", IsOnQuizServer() ? "IQ" : "Lv", row.Level, row.Name);
}

void Result_Bar::OnStart() {
    bool hasLadder = PlayerInfo::Inst()->InRankingMatchRoom;
    m_Badge->Object().SetActive(!hasLadder);
    m_RankingMatch->Object().SetActive(hasLadder);
}

void Result_Bar::Empty() {
    m_Nickname->SetText("");
    for (Ref<Label> gain : {m_EXP, m_Beat}) gain->Object().SetActive(false);
    for (Ref<Sprite> sprite : {m_Rank, m_Ace}) sprite->SetSpriteName("");
    for (Ref<Sprite> mark : {m_LevelUp, m_Magic}) mark->SetAlpha(0);
    m_ItemIcon->Remove();
    m_GoodsIcon->SetEnabled(false);
}

void Result_Bar::SetInfo(const ResultSlot& row, Ref<RewardPopup> popup, DiceGoodsType goodsType) {
    if (PlayerInfo::Inst()->InRankingMatchRoom) m_RankingMatch->SetRankPoint(row.LadderScore, row.AddLadderScore);
    if (ModeResult::Current().hasPlacings)
        m_Rank->SetSpriteName(ResourcesFileDefine::Ingame_Result::GetSlotRankString(row.Rank));
    m_Nickname->SetText(NameOf(row));
    ShowGains(row);
    m_Badge->SetInfo(row);
    m_LevelUp->SetAlpha(row.Has(ResultFlag::LevelUp));
    m_Magic->SetAlpha(row.Has(ResultFlag::Magic));
    ShowGoods(goodsType);
    // Without a prize the slide is not started and the item is left as it was.
    if (!row.isGetItem()) return;
    std::shared_ptr<ABInfo> icon = DressPrize(row, m_ItemBG);
    m_ItemIcon->Object().SetActive(icon != nullptr);
    if (icon) m_ItemIcon->SetTexture(icon);
    SlidePrizeIn(popup);
}

void Result_Bar::ShowGains(const ResultSlot& row) {
    GAMEMODE mode = GameSong::Mode();
    bool isForGold = ModeResult::Current().isForGold;
    // One argument picks the overload that writes the gold as plain text, without digit pictures.
    if (isForGold)
        m_Score->SetScore(row.Gold);
    else
        m_Score->SetScore(row.Score, row.isScoreNegative);
    m_EXP->Object().SetActive(!IsOnQuizServer() && !CustomFunction::IsQuizSubMenu(mode));
    m_EXP->SetText(CustomFunction::ConvertToStringWithComma(row.Exp));
    m_Beat->Object().SetActive(!isForGold);
    m_Beat->SetText(CustomFunction::ConvertToStringWithComma(row.Beat));
}

void Result_Bar::ShowGoods(DiceGoodsType goodsType) {
    if (goodsType != DiceGoodsType::None) {
        m_GoodsIcon->SetEnabled(true);
        m_GoodsIcon->SetSpriteName(goodsType == DiceGoodsType::Gold ? "result_tag_gold" : "result_tag_beat");
    }
    SceneObject& tag = m_GoodsIcon->Object();
    // The shift is added to the tag's current position, so it builds up with each call.
    tag.SetLocalPosition(tag.LocalPosition() + glm::vec3(ModeResult::Current().goodsTagShift, 0, 0));
}

// Waits for the popup, then runs about 40 ticks of 0.01 s: steps of 0.375 lift the item by 15,
// from -15 to 0, while the alpha gains about 0.8. The last two lines set the exact end values,
// which the ticks alone need not reach.
Routine Result_Bar::SlidePrizeIn(Ref<RewardPopup> popup) {
    constexpr float TICK = 0.01f;
    SceneObject& item = m_Item->Object();
    item.SetLocalPosition({0, -15, 0});
    co_await Until([popup] { return !popup->m_Wait(); });
    for (float passed = 0; passed < 0.4f; passed += TICK) {
        m_Item->SetAlpha(std::min(1.f, m_Item->Alpha() + 0.02f));
        item.SetLocalPosition(item.LocalPosition() + glm::vec3(0, 0.375f, 0));
        co_await Seconds(TICK);
    }
    m_Item->SetAlpha(1);
    item.SetLocalPosition({});
}

void Result_Bar::SetWinner(const ResultSlot& row) {
    m_Rank->SetSpriteName("result_rank_board_tag_trophy");
    PlayerInfo& player = *PlayerInfo::Inst();
    if (row.Score != 0) player.inGameScore = int(row.Score);
    // The nickname decides whether the row is the local player's. The flag is only set here, not
    // cleared.
    if (row.Rank == 1 && row.Name == player.m_Nickname) player.isGameWin = true;
}

void Result_Bar::SetAce() {
    m_Ace->SetSpriteName("result_rank_board_team_ace");
}
