#pragma once
#include "assets/asset_use.h"
#include "avatar/animation/driver/animation_part.h"
#include "avatar/animation/emotes/emote.h"
#include "room/room_records.h"

class CoupleOnLink;

// Loads an emote's clip and props, plays them, and clears up after it. An emote either ends, and the avatar idles and
// the game hears of it; or it is cut off, and only what it changed is undone.
class EmotePlayer : public AnimationPart {
    COMPONENT(EmotePlayer)
public:
    void Start(Emote emote);
    void WatchPet(int emotionID);  // the pet plays alone, and the avatar's emote lasts as long
    void End();
    void Abort();
    void GiveWayToIdle();  // one that has not begun to play comes all the same

    // Of the last emote that was asked for by its id.
    EMOTION_TYPE Type() const { return m_type; }
    void SetType(EMOTION_TYPE type) { m_type = type; }
    void Reserve(Emote next) { m_wishes.next = std::move(next); }
    void TurnBackAtEnd() { m_wishes.turnsBack = true; }
    void HoldTouch();
    void GroupEmotionWait() { m_wishes.waitsForGroup = m_wishes.hasGroupCamera = true; }
    void GroupEmotionPlay() { m_wishes.waitsForGroup = false; }
    bool IsWaitingForGroup() const { return m_wishes.waitsForGroup; }
    bool IsPreparing() const { return m_phase == Phase::Loading; }

    void KeepPose();  // a timer

private:
    enum class Phase { None, Loading, Starting, Playing };
    // What was asked for beside the request itself, perhaps before it.
    struct Wishes {
        std::optional<Emote> next;
        bool turnsBack = false;
        bool waitsForGroup = false;
        bool hasGroupCamera = false;
    };

    void Replace(Emote emote);
    Routine Run();
    Routine Download();
    Routine Load();
    Routine JoinCouplesObject();
    Routine StartMotion(bool isInController);
    Routine StartOnRide();
    void PlayOnFoot(const std::string& state, bool isSpecial);
    void RestartProps();
    void ScheduleEnd();
    bool IsPropLoading() const;
    bool IsLocalPlayer() const;

    void LeaveRiders();
    void ClearUp();
    void StayWhereBodyIs();
    void ReturnToFloor(bool wasCouple, bool turnsBack);
    void ReleaseGroupCamera();

    Emote m_emote;
    Phase m_phase = Phase::None;
    EMOTION_TYPE m_type = EMOTION_TYPE::GENERAL;
    Wishes m_wishes;
    std::optional<AssetUse> m_download;
    Ref<CoupleOnLink> m_link;
    Routine m_touchPause;
    bool m_showsBalloon = false;
};
