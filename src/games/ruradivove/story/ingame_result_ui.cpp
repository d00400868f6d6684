/*
 * Shows the end of a run and, in a second component, the song being played. SetResultInfo saves a
 * new best score, fills the labels and starts PopIn and CountScore side by side. The two meet in
 * m_endCalculateScore: CountScore rolls random digits until PopIn sets it, then shows the true
 * score, the rank and its echo. IngameMusicInfoText writes the song's facts once and afterwards
 * only the time left.
 */
#include "games/ruradivove/story/ingame_result_ui.h"

#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(IngameResultUI, Component,
        FIELDS(CrazyCountText, WowCountText, CoolCountText, BadCountText, MissCountText, GainScoreText,
               FirstScoreUserText, BestScoreUserText, RankImage, RankEffectImage, RankTextImage))
REFLECT(IngameMusicInfoText, Component, FIELDS(MusicTitleText, MusicLevelText, MusicBpmText, MusicTimeText))

void IngameResultUI::OnCreate() {
    // CountScore moves the caption, so its resting place has to be read before the first run ends.
    m_rankTextImageDefaultPosition = RankTextImage->Object().LocalPosition();
}

const char* IngameResultUI::RankOf(int score, int maxScore) {
    // Sorted from the highest down, because the first bound that is reached decides. 960 of 1000
    // gives 0.96, which misses SS and takes S.
    constexpr std::pair<float, const char*> RANKS[] = {{0.99f, "SSS"}, {0.97f, "SS"}, {0.95f, "S"}, {0.9f, "A"},
                                                       {0.8f, "B"},    {0.7f, "C"},   {0.5f, "D"}};
    // Without a maximum the part is 0, and the rank is F.
    float part = maxScore > 0 ? float(score) / float(maxScore) : 0;
    for (auto [from, rank] : RANKS)
        if (part >= from) return rank;
    return "F";
}

void IngameResultUI::SetResultInfo(const Result& result) {
    // Routines of an earlier result would otherwise set the flag or write their score into the new
    // one.
    StopRoutines();
    std::string key = fmt::format("BEST_SCORE_{}", KeynoteData::Info ? KeynoteData::Info->m_ID : 0);
    int best = Settings::GetInt(key);
    // The old best stays in its variable, for CountScore needs it to tell whether this run has
    // beaten it.
    if (best < result.gainScore) Settings::SetInt(key, result.gainScore);

    auto nameOf = [](const std::string& runner) { return runner.empty() ? "-" : runner; };
    FirstScoreUserText->SetText(nameOf(result.firstScoreUser));
    BestScoreUserText->SetText(nameOf(result.bestScoreUser));
    for (auto [label, count] : {std::pair(CrazyCountText, result.crazy), std::pair(WowCountText, result.wow),
                                std::pair(CoolCountText, result.cool), std::pair(BadCountText, result.bad),
                                std::pair(MissCountText, result.miss)})
        label->SetText(std::to_string(count));
    // Rank, echo and caption are hidden until the score stands. The score's own size is reset too,
    // in case a pulse was cut short.
    RankTextImage->SetAlpha(0);
    RankEffectImage->SetAlpha(0);
    RankImage->Object().SetLocalScale(glm::vec3(0));
    GainScoreText->Object().SetLocalScale(glm::vec3(1));
    // Has to be false before CountScore starts, or the digits wouldn't roll.
    m_endCalculateScore = false;
    PopIn();
    CountScore(result.gainScore, best, RankOf(result.gainScore, result.maxScore));
}

Routine IngameResultUI::PopIn() {
    auto scale = [this](float size) { Object().SetLocalScale(glm::vec3(size)); };
    // Grows past its size and settles back, then waits. The digits roll for about 1.25 seconds in
    // all.
    co_await HudMoves::Slide(*this, 0, 1.2f, 0.2f, scale);
    co_await HudMoves::Slide(*this, 1.2f, 1, 0.05f, scale);
    co_await Seconds(1);
    m_endCalculateScore = true;
}

Routine IngameResultUI::CountScore(int score, int best, std::string rank) {
    // NUMBERS is ten to the power of DIGITS, so change them together. A score of 1234 is written
    // as 0001234.
    constexpr int DIGITS = 7, NUMBERS = 10'000'000;
    constexpr Color YELLOW{1, 1, 0, 1};
    constexpr float ASIDE = 100;
    // Takes away the yellow that an earlier best score may have left.
    GainScoreText->SetColor({});
    for (int shown = 0; !m_endCalculateScore; shown = Chance::Cosmetic().Int(0, NUMBERS)) {
        GainScoreText->SetText(fmt::format("{:0{}}", shown, DIGITS));
        co_await NextFrame();
    }
    GainScoreText->SetText(fmt::format("{:0{}}", score, DIGITS));

    RankImage->SetSpriteName("rank_" + rank);
    RankEffectImage->SetSpriteName("rank_" + rank);
    RankImage->MakePixelPerfect();
    RankEffectImage->MakePixelPerfect();
    co_await HudMoves::Slide(*this, 2, 1, 0.2f,
                             [this](float size) { RankImage->Object().SetLocalScale(glm::vec3(size)); });
    for (int frame = 0; frame < 7; ++frame) co_await NextFrame();

    // An echo of the rank grows and fades in two steps, and the caption comes in during the first.
    auto echo = [this](float size, float alpha) {
        RankEffectImage->Object().SetLocalScale(glm::vec3(size));
        RankEffectImage->SetAlpha(alpha);
    };
    co_await HudMoves::Slide(*this, 0, 1, 0.2f, [this, echo](float part) {
        // The first step goes from size 1 to 1.75 and alpha 0.5 to 0.25. The second takes up
        // exactly there and ends at 2.5 and 0, so nothing jumps between them.
        echo(1 + 0.75f * part, 0.5f - 0.25f * part * part * part);
        RankTextImage->Object().SetLocalPosition(m_rankTextImageDefaultPosition + glm::vec3(ASIDE * (1 - part), 0, 0));
        RankTextImage->SetAlpha(part);
    });
    co_await HudMoves::Slide(*this, 0, 1, 0.2f,
                             [echo](float part) { echo(1.75f + 0.75f * part, 0.25f - 0.25f * part * part * part); });
    // A score equal to the old best is no new one, just as it isn't saved again.
    if (best >= score) co_return;
    GainScoreText->SetColor(YELLOW);
    co_await PulseScore();
}

Routine IngameResultUI::PulseScore() {
    auto scale = [this](float size) { GainScoreText->Object().SetLocalScale(glm::vec3(size)); };
    co_await HudMoves::Slide(*this, 1, 2, 0.2f, scale);
    co_await HudMoves::Slide(*this, 2, 1, 0.2f, scale);
}

// ---- The song

void IngameMusicInfoText::OnFrame() {
    Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst();
    if (!sound || !KeynoteData::Info) return;
    // The starting value of -1 marks the first pass. The time left is never below 0, so the title,
    // level and tempo are written just once.
    if (m_shownSeconds < 0) {
        MusicTitleText->SetText(KeynoteData::Info->Title());
        MusicLevelText->SetText(std::to_string(KeynoteData::Info->m_Level));
        MusicBpmText->SetText(std::to_string(KeynoteData::Info->m_BPM));
    }
    // Both times are cut to whole seconds first: a length of 125.7 with 3.2 played gives 125 - 3 =
    // 122, shown as 2:02.
    int left = std::max(int(sound->BGMLenth()) - int(sound->PlayTime()), 0);
    if (left == m_shownSeconds) return;
    m_shownSeconds = left;
    MusicTimeText->SetText(fmt::format("{}:{:02}", left / 60, left % 60));
}
