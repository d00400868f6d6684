/*
 * Compares the score just danced with the player's best and the top record, as three growing
 * gauges and as stars. SetTotalScore scales the gauges to a common length and notes a personal
 * best, while NewRecord works out the stars and whether they are new. Both start routines that go
 * on after they return. The old records come from RankingManager, and without them the parts that
 * need them are left out or count as zero.
 */
#include "play/result/record_gauge.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/custom_function_texts.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/launch/game_song.h"
#include "play/result/result_player.h"
#include "play/result/result_slot.h"
#include "play/result/sprite_tweens.h"
#include "play/row/mode_result.h"
#include "social/ranking/ranking_manager.h"

REFLECT(RecordGauge, Component,
        FIELDS(CurrentGauge, MyBestGauge, TopRecordGauge, CurrentScore, MyBestScore, TopRecordScore, Player,
               StarOuterSprites, ScaleSprites, SpineJumpSprites, DelayAnimation))

void RecordGauge::SetTotalScore(uint32_t score) {
    Ref<RankingManager> rankings = RankingManager::Inst();
    // Seconds can't be compared with these scores, so the gauges vanish and no text is set.
    if (!rankings || ModeResult::Current().countsSeconds) {
        for (Ref<Sprite> gauge : {CurrentGauge, MyBestGauge, TopRecordGauge}) gauge->SetAlpha(0);
        return;
    }
    CurrentScore->SetText(CustomFunction::ConvertToStringWithComma(score));
    // Without a record of the player's own, the current score is written but no gauge moves and no
    // best is noted.
    if (!rankings->YourRecord) return;
    uint32_t best = rankings->YourRecord->TotalScore;
    uint32_t top = rankings->TopRecord ? rankings->TopRecord->TotalScore : 0;
    MyBestScore->SetText(CustomFunction::ConvertToStringWithComma(best));
    TopRecordScore->SetText(CustomFunction::ConvertToStringWithComma(top));

    // Scores of 600, 800 and 1000 (now, best, top) fill 0.6, 0.8 and 1. With 1200 now, that
    // becomes the full length and the top falls to about 0.83. The 1 keeps three zeros from
    // dividing by zero.
    auto scale = float(std::max(1u, score < top ? top : std::max(score, best)));
    Process({float(score) / scale, float(best) / scale, float(top) / scale});
    // Comes after the old best has been read, since it clears that data.
    if (score > best) NotePersonalBest(score);
}

void RecordGauge::NotePersonalBest(uint32_t score) const {
    GAMEMODE mode = GameSong::Mode();
    // Cleared for a mode that registers no records too; the song table below is written only for
    // one that does and has stars.
    RankingManager::Inst()->ClearYourData();
    if (!CustomFunction::IsRegistableRecord(mode) || !ModeResult::Current().hasRecordStars) return;
    SoundManager::MusicInfoTable()->SetMusicInfo(GameSong::RecordMode(mode), GameSong::Id(mode), int(score));
}

// Takes its own copy of the amounts, which it counts down across the waits.
Routine RecordGauge::Process(std::array<float, 3> left) {
    constexpr float STEP = 0.02f;
    std::array<Ref<Sprite>, 3> gauges{CurrentGauge, MyBestGauge, TopRecordGauge};
    for (Ref<Sprite> gauge : gauges) gauge->SetFillAmount(0);
    while (std::ranges::max(left) > 0) {
        co_await Seconds(0.01);
        for (size_t i = 0; i < gauges.size(); ++i) {
            // The last step is cut to what is left, so 0.05 grows by 0.02, 0.02 and 0.01 and ends
            // exactly there. A full gauge takes about 50 steps, and shorter ones stop earlier.
            float step = std::min(left[i], STEP);
            gauges[i]->SetFillAmount(gauges[i]->FillAmount() + step);
            left[i] -= step;
        }
    }
}

void RecordGauge::NewRecord(const ResultSlot& row) {
    GAMEMODE mode = GameSong::Mode();
    std::shared_ptr<MusicInfo> song = GameSong::Info(mode);
    if (!song || !CustomFunction::IsRegistableRecord(mode)) {
        for (Ref<Sprite> frame : StarOuterSprites) frame->SetAlpha(0);
        return;
    }
    auto starsFor = [&](uint32_t score) {
        return CustomFunction::GetRecordByScore(CustomFunction::IsBubbleMode(mode), int(score), *song);
    };
    Ref<RankingManager> rankings = RankingManager::Inst();
    int stars = starsFor(row.Score);
    int bestStars = rankings && rankings->YourRecord ? starsFor(rankings->YourRecord->TotalScore) : 0;
    // A weaker dance still shows the stars won before: 2 now and 3 earlier give three, without the
    // animation. With 4 now and 3 earlier, all four are animated, not just the fourth.
    Co_AnimateRecord(std::max(stars, bestStars), stars > bestStars, row.Has(ResultFlag::LuckyCoin), song->Title());
}

// The title is passed by value because the song's pointer in NewRecord may be gone before the
// message is shown.
Routine RecordGauge::Co_AnimateRecord(int stars, bool isNewRecord, bool hasLuckyCoin, std::string title) {
    // New stars wait for the player panel to finish; old ones are there at once.
    if (isNewRecord) co_await Until([this] { return !Player->m_Wait(); });
    // More stars than there are sprites are cut off.
    for (int i = 0; i < std::min(stars, int(ScaleSprites.size())); ++i) {
        if (!isNewRecord) {
            ScaleSprites[i]->EndScaleSprite();
            continue;
        }
        ScaleSprites[i]->OnScaleSprite();
        if (!m_RecordSoundOff) SoundManager::Inst()->PlaySE(eSoundEffect::Gain_Star);
        co_await Seconds(ScaleSprites[i]->Length());
    }
    // The coin doesn't depend on the stars; it follows them even if there were none.
    if (!hasLuckyCoin) co_return;
    co_await Seconds(DelayAnimation);
    for (Ref<J5W_SpineJumpSprite> coin : SpineJumpSprites) coin->OnSpineJumpSprite();
    SoundManager::Inst()->PlaySE(eSoundEffect::Gain_Coin);
    EventHub::SystemMessage(TextManager::GetText(TextEnum::SystemMessage_GainLuckyCoin, title));
}

// Moves the stars out of view and leaves them active, so a running animation can go on with them.
// Its star sound is silenced, but the coin's is not.
void RecordGauge::HideStars() {
    constexpr glm::vec3 FAR_AWAY(10000);
    for (Ref<Sprite> frame : StarOuterSprites) frame->Object().SetLocalPosition(FAR_AWAY);
    for (Ref<J5W_ScaleSprite> star : ScaleSprites) star->Object().SetLocalPosition(FAR_AWAY);
    m_RecordSoundOff = true;
}
