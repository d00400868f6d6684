#pragma once
#include "avatar/model/figure_char.h"
#include "platform/scene/component.h"

class CharAni;
class CharCtrl;
class CharRnd;
enum class AnimationOrder : int;
enum class ENTER_TYPE : int;
struct ABInfo;
struct EquipInfo;
struct TitleInfo;

#define VIP_GRADE_LIST(X) X(None, 0) X(Bronze, 1) X(Silver, 2) X(Gold, 3) X(VIP, 4) X(VVIP, 5)
ENUM(VIP_Grade, VIP_GRADE_LIST)

// What every avatar on the screen carries: who it is and what it wears. It passes each change on to the renderer and
// the animation driver beside it.
//
//   SceneObject& avatar = Scene::Create("Guest");
//   CharInfo& info = avatar.Add<CharInfo>();
//   avatar.Add<CharCtrl>();  // walks, and brings the animation driver
//   CustomFunction::InputCharInfo(info, user, true, false);
class CharInfo : public Component {
    COMPONENT(CharInfo)
public:
    using AnimationList = OrderedMap<std::string, std::string>;

    void OnCreate() override;

    Ref<CharRnd> GetCharRnd() const { return m_RndScript; }
    Ref<CharAni> GetCharAni() const;  // none on an avatar that something else animates

    // ---- Who it is
    uint32_t m_UID() const { return m_UID_; }
    void SetUID(uint32_t uid);  // the local player's makes it the player's avatar for good
    std::string m_NickName;
    int m_Level = 1;  // 0 marks a character that the game plays
    int m_IQ = 1;
    std::string FamName;
    uint32_t FamUID = 0;
    int LadderGrade = 0;
    VIP_Grade VipGrade = VIP_Grade::None;
    bool m_Player = false;
    bool isNpc = false;

    // ---- Where it stands in a room or a mode
    bool m_isWaitingroomChar = false;
    int m_SlotNum = 0;
    int PosIndex = 0;  // in a mode's line-up, from 1
    bool m_isReady = false;
    bool m_isMaster = false;
    ENTER_TYPE m_EnterType{};

    // ---- A whole look (char_look.cpp). Only what differs is changed; while that takes new models or motions, the
    // avatar is hidden. isRare: its rare accessories then put on their show.
    void SetEquip(const FigureChar& figure, bool isRare, bool isResetCharacter);
    void ResetBody(bool isRare);
    FigureChar GetFigureChar() const;
    bool IsChangeEmotionPart(const FigureChar& figure) const;
    // What it wears while items download, and the look to put on once these bundles are on the device.
    void WearStandIn(const FigureChar& figure, bool isRare);
    void SetDownLoadingList(std::vector<std::shared_ptr<ABInfo>> list, const FigureChar& figure);
    void DownloadAsset(const ABInfo& info);  // one of them has come, or never will
    bool NowLoading() const { return ObjectLoading() || m_nowChangingAnimation; }
    bool ObjectLoading() const;
    bool NowLoading_Rndering() const { return ObjectLoading(); }
    bool IsLayerChangeCheck() const { return isSetLayer; }  // it is about to be shown again
    std::string GetLoadingCheck() const;                    // what it still waits for, for reports
    bool IsFailAnimationLoading() const;

    bool Delivery = false;         // it wears a stand-in look while its items download
    bool isQuizTabeState = false;  // it is tried on at a quiz desk: no rides, plain motions
    bool m_nowChangingAnimation = false;
    bool m_changedFigure = false;  // by the last SetFigure
    int Layer = 0;                 // its own, to which it returns after a change
    int PremiumAccID = 0;
    int SpecialAccID = 0;
    AnimationOrder AniOrder{};  // which item its motions come from

    // ---- Body, parts and set (char_items.cpp). A part that the set covers is remembered, and shows when the set comes
    // off.
    FIGURE Figure() const { return m_Figure; }
    void SetFigure(FIGURE figure);
    bool IsKid() const;
    int Face() const { return m_Face; }
    int Hair() const { return m_Hair; }
    int Tunic() const { return m_Tunic; }
    int Pants() const { return m_Pants; }
    int Shoes() const { return m_Shoes; }
    int Set() const { return m_Set; }
    void SetFace(int id) { SetPart(PARTS_TYPE::PART_FACE, id); }
    void SetHair(int id) { SetPart(PARTS_TYPE::PART_HAIR, id); }
    void SetTunic(int id) { SetPart(PARTS_TYPE::PART_TUNIC, id); }
    void SetPants(int id) { SetPart(PARTS_TYPE::PART_PANTS, id); }
    void SetShoes(int id) { SetPart(PARTS_TYPE::PART_SHOES, id); }
    void SetPart(PARTS_TYPE type, int id);
    void SetSet(int id);
    // The steps of these, which leave the recorded ids alone.
    void SetBody(FIGURE figure);
    void SetParts(PARTS_TYPE type, int id);     // unless the set covers it
    void ChangeParts(PARTS_TYPE type, int id);  // -1 takes it off
    bool CheckRenderingEnable(PARTS_TYPE type) const;
    void SetItem(int setId);
    void SetPartItem(PARTS_TYPE type, int id);
    void RemoveSetItem();  // shows no part again

    FIGURE m_Figure = FIGURE::NONE;
    GENDER m_Gender = GENDER::NONE;
    int m_Face = -1, m_Hair = -1, m_Pants = -1, m_Shoes = -1, m_Tunic = -1, m_Set = -1;
    SET_TYPE m_SetType = SET_TYPE::NONE;

    // ---- Accessories
    void SetAccesory(AccessoryInfo* info);  // AddAcc, unless the scene or the quiz desk has no place for it
    void AddAcc(AccessoryInfo* info);
    void RemoveAcc(AccessoryInfo* info);
    void RemoveAcc();
    const OrderedMap<ACCESSORY_TYPE, AccessoryInfo*>& GetAcc() const { return m_Acc; }
    AccessoryInfo* GetAcc(int id) const;
    bool IsEquipItem(ACCESSORY_TYPE type) const { return m_Acc.contains(type); }
    void HideAcc(int type, bool isHidden);  // as CharRnd numbers the groups
    bool IsEventAcc(EVENT_TYPE_ACC kind) const;
    void SetIsFrontFixAcc(bool isFixed);  // stays set while such an accessory is worn

    OrderedMap<ACCESSORY_TYPE, AccessoryInfo*> m_Acc;
    bool isFrontFixAcc = false;  // it always faces the front
    int BroochID = 0;
    float SkinBlendValue = 0;

    // ---- Rides
    bool IsRide() const { return IsEquipItem(ACCESSORY_TYPE::RIDING) || IsEquipItem(ACCESSORY_TYPE::DUALRIDING); }
    AccessoryInfo* GetRideInfo() const;
    AccessoryInfo* GetPreRideObject() const { return m_preRideInfo; }  // of the last change that was completed
    int GetCurrentRideID() const;                                      // -1 without one
    std::string Owner_DualRideAni() const;
    bool GetUseBlending() const;
    bool IsRideEmotionCheck(std::string_view group) const;

    bool m_UseBlending = false;  // on foot
    bool m_isDualRide = false;   // it wears a ride for several
    std::string m_DualRideAni;
    std::string m_DualRideName;  // of the ride that it shares now
    bool m_isDualRideMaster = false;
    bool m_isDualRideSlave = false;

    // ---- Motions that items bring
    static bool GetSpecialAni(const FigureChar& figure);
    std::vector<EquipInfo*> GetEquipAllSpecialItem() const { return GetAlchemySpecialItemList(""); }
    std::vector<EquipInfo*> GetAlchemySpecialItemList(std::string_view name) const;
    EquipInfo* GetAlchemySpecialItem(std::string_view name) const;
    EquipInfo* GetAlchemyEmotionItem(std::string_view name) const;  // none for an empty name
    std::string GetAlchemySpecialAniName(std::string_view name) const;

    // ---- The show of rare accessories
    void RunRareAni(const std::string& rare1, const std::string& rare2);
    bool IsRareAni() const { return IsReadyRareAni() || IsPlayRareAni(); }
    bool IsReadyRareAni() const;
    bool IsPlayRareAni() const;
    void ClearListRareObjectAnimator();
    AccessoryInfo* m_Rare1 = nullptr;
    AccessoryInfo* m_Rare2 = nullptr;

    // ---- Posing as a couple
    void SetCoule(bool isSender, int poseID, FIGURE targetFigure);
    void PlayCoupleAnimation();
    bool m_isCouple = false;
    bool m_isSender = false;
    int m_poseID = 0;
    FIGURE m_targetFigure = FIGURE::NONE;

    // ---- Name tag, titles and balloon
    void RefreshNametag();
    void ChangeFamName(uint32_t uid, const std::string& name);
    void ChangeNickName(uint32_t uid, const std::string& name);
    void SetTitleID(int id1, int id2, int id3);
    void AddTitle(const TitleInfo& info);
    void ChangeTitle(uint32_t uid, int id1, int id2, int id3);
    void EventBalloon(int id);
    bool NameTag = false;
    int m_TitleID1 = 0, m_TitleID2 = 0, m_TitleID3 = 0;
    std::string m_TitleString;
    int SpeechBalloonID = 1;

    // ---- Heights. The first four are 0 while it loads.
    float MaxHeight() const;
    float MaxHeight_Now() const;  // with the ride
    float MaxHeight_ViewPort() const;
    float FaceHeight() const;
    float ShoesHeight() const;
    float MoveHeight() const;

    // ---- For the renderer
    void ChangeScale(float scale);
    void ChangeTransformChar(bool isOn);
    void ChangeTransformObj(bool isOn, bool activeCharacter);
    void InactiveItems();
    void SetCollder(bool isOn);
    void OnRefreshSkin();

private:
    // How far a change of look has got, as reports number it.
    enum class Phase { Start, Models, Body, Motions = 5, BothRaresInRoom, OneRareInRoom, BothRares, OneRare, Done };

    int& PartId(PARTS_TYPE type);
    void NoteAccessories();
    void NoteBroochOrBalloon(const AccessoryInfo& info);
    float HeightWith(float (CharRnd::*ofItems)() const) const;
    void ShowOrRemoveNameTag();

    void ApplyLook(const FigureChar& figure, bool isRare, bool isResetCharacter);
    void TakeEverythingOff();
    bool MustHideFor(const FigureChar& figure, bool isRare);
    void Hide();
    void Show();
    void WearAccessories(const FigureChar& figure);
    bool KeepsMotions();
    Routine WaitForBodyLoading(bool isRare);
    Routine Animate(bool isRare);
    void HandBodyOver();
    void SetUpSharedRide();
    void SetUpMotions();
    void MountRide();
    void SetSpeedRate(float rate);
    float SpeedRateOf(AnimationOrder order) const;
    bool MayShowRare() const;
    Routine ShowRare();
    Routine SetLayer();

    Ref<CharRnd> m_RndScript;
    mutable Ref<CharAni> m_CharAni;
    uint32_t m_UID_ = 0;

    AccessoryInfo* m_preRideInfo = nullptr;
    Ref<SceneObject> m_mountedRide;  // the model that the driver knows
    bool m_isBodyNew = false;        // until the driver has it, which may take several changes of look

    std::vector<std::shared_ptr<ABInfo>> m_DownloadingList;
    FigureChar m_FigureChar;  // waits for these
    AnimationList m_animationList;
    Phase iChangingAnimationPhase = Phase::Start;
    Routine m_bodyLoadingCoroutine, m_setLayerCoroutine;
    bool isSetLayer = false;
};
