/*
 * Announces the result of a round with sprites, driven by three events: the winning team, a dancer
 * who has beaten the whole other team, and the grades of both dancers. OnCreate hides sprites
 * first and subscribes afterwards. Pace() is read anew for each announcement and sets its speed.
 * PlayAudience serves the first two events and goes on over several frames.
 */
#include "modes/fighter/grades/judge_effect_manager_dance_fighter.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/fighter/fighter_channel.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "modes/team/grades/pop_up.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(JudgeEffectManager_DanceFighter, TeamCrazyCounts,
        FIELDS(WinnerSprite, KillSprite, KillCount, TeamAWow, TeamBWow, AudienceSprite))

static float Pace() {
    return DanceFighterManager::Find()->GetJudgeSpeed();
}

void JudgeEffectManager_DanceFighter::OnCreate() {
    TeamCrazyCounts::OnCreate();
    for (const Ref<Sprite>& sprite : {WinnerSprite, KillSprite, TeamAWow, TeamBWow, AudienceSprite})
        sprite->SetAlpha(0);
    EventHub::OnWinnerTeam.Add(this, &JudgeEffectManager_DanceFighter::WinnerTeam);
    EventHub::OnTeamJudgeCount.Add(this, &JudgeEffectManager_DanceFighter::WinUserCount);
    EventHub::OnTeamJudgeWow.Add(this, &JudgeEffectManager_DanceFighter::ClassicJudge);
}

// ---- Who has won

void JudgeEffectManager_DanceFighter::WinnerTeam(TEAM team) {
    Ref<SpotlightManager> light = SpotlightManager::Inst();
    // The light effect belongs to the Classic style, and without a spotlight manager the
    // announcement goes on without it.
    if (light && IsClassicDuel()) light->PlayFiverEffect(1.f);
    WinnerSprite->SetSpriteName(team == TEAM::TEAM_A ? "win_red" : "win_blue");
    PopUp(WinnerSprite, Pace());
    PlayAudience(team);
}

// One dancer has beaten the whole other team.
void JudgeEffectManager_DanceFighter::WinUserCount(TEAM winTeam, int count, const std::vector<uint32_t>& changeUID) {
    KillSprite->SetSpriteName(winTeam == TEAM::TEAM_A ? "fighter_AllKill_red" : "fighter_AllKill_blue");
    // Only 2 and 3 have a picture: 3 shows fighter_AllKill_3, while any other count hides the
    // number and leaves the banner alone.
    bool hasCount = count == 2 || count == 3;
    KillCount->SetAlpha(hasCount);
    if (hasCount) KillCount->SetSpriteName(fmt::format("fighter_AllKill_{}", count));
    ShowFor(KillSprite, Pace());
    // Whoever is next soon sees their own double there.
    if (!std::ranges::count(changeUID, PlayerInfo::Inst()->m_UID)) PlayAudience(winTeam);
}

Routine JudgeEffectManager_DanceFighter::PlayAudience(TEAM team) {
    constexpr glm::vec3 BELOW{0, -574, 0}, RISEN{0, -249, 0};
    constexpr float RISES = 0.25f, STAYS = 1;
    SceneObject& crowd = AudienceSprite->Object();
    // Read once, so rise, stay and descent keep the same pace even if the judge speed changes
    // meanwhile.
    float pace = Pace();
    AudienceSprite->SetSpriteName(team == TEAM::TEAM_A ? "smtb_audience_red" : "smtb_audience_blue");
    AudienceSprite->SetAlpha(1);
    crowd.SetLocalPosition(BELOW);
    TweenPosition::Begin(crowd, RISES * pace, RISEN);
    // The tween runs by itself, so this wait covers both rise and stay: at a pace of 2 it takes
    // (0.25 + 1) * 2 = 2.5 seconds. The descent then takes 0.5 more, and only after it is the
    // crowd hidden.
    co_await Seconds((RISES + STAYS) * pace);
    TweenPosition::Begin(crowd, RISES * pace, BELOW);
    co_await Seconds(RISES * pace);
    AudienceSprite->SetAlpha(0);
}

// ---- The dancers' grades

void JudgeEffectManager_DanceFighter::ClassicJudge(MISSION_JUDGE judgeA, MISSION_JUDGE judgeB) {
    // Indexed by the value of MISSION_JUDGE, so the rows must keep the order of that enum.
    static constexpr struct {
        const char* picture;
        int width, height;
    } GRADES[] = {{"judge_miss", 247, 107},
                  {"judge_bad", 247, 107},
                  {"judge_normal", 311, 89},
                  {"judge_cool", 311, 95},
                  {"judge_wow", 311, 89}};
    auto show = [](Ref<Sprite> sprite, MISSION_JUDGE judge) {
        // A grade outside the table leaves picture and size as they were, but the sprite is still
        // shown. The cast turns a negative value into a huge one, so this one test covers both
        // ends.
        if (size_t(judge) < std::size(GRADES)) {
            const auto& [picture, width, height] = GRADES[size_t(judge)];
            sprite->SetSpriteName(picture);
            sprite->SetSize(width, height);
        }
        ShowFor(sprite, Pace());
    };
    show(TeamAWow, judgeA);
    show(TeamBWow, judgeB);
}
