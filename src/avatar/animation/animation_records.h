#pragma once
#include "assets/address_records.h"
#include "avatar/animation/animation_types.h"
#include "avatar/model/look_types.h"

// A clip of an avatar.
struct AniInfo_Base {
    std::shared_ptr<::ABInfo> ABInfo;  // a scrambled bundle
    std::string AnimatorString;
    float PlayTime = 0;
    float Frequency = 1;
    FIGURE Figure{};
    bool IsLoop = false;
};

// The clip of a motion slot, such as "Stand1" or "Walk".
struct CharacterAniInfo : AniInfo_Base {
    CharacterAniInfo() = default;
    explicit CharacterAniInfo(const AniInfo_Base& base) : AniInfo_Base(base) {}

    std::string AniType;
    std::shared_ptr<::ABInfo> ABInfoMaster;
    std::shared_ptr<::ABInfo> ABInfoSlave;
    std::shared_ptr<::ABInfo> ABInfoMaster_Kid;
    std::shared_ptr<::ABInfo> ABInfoSlave_Kid;
    int Multi = 0;
    std::vector<std::shared_ptr<::ABInfo>> Obj_InfoList;  // objects shown with the motion
    std::vector<std::string> Add_BipList;                 // and the bone of each
};

struct EmotionAniInfo : AniInfo_Base {
    int ID = 0;
    std::string EmotionType;
    std::vector<std::shared_ptr<::ABInfo>> Obj_InfoList;
    std::vector<std::string> Add_BipList;
};

struct CouplePoseAniInfo : AniInfo_Base {
    int ServerSendSN = 0;
    std::string AniType;
    std::vector<FIGURE> TargetFigure;  // the partners it serves
    std::vector<std::shared_ptr<::ABInfo>> Obj_InfoList;
    std::vector<std::string> Add_BipList;
    std::string onLink;
};

// A frame of a face.
struct FacialAnimation {
    std::string FacialType;
    float Time = 0;
};

struct DanceInfo {
    int m_SN = 0;
    DANCETYPE m_Type{};
    int m_StandardBPM = 0;
    std::string m_DanceName;
    std::shared_ptr<ABInfo> m_ABInfo;
    std::shared_ptr<ABInfo> m_ABInfo2;  // the right-hand side of a paired dance
    GENDER m_Gender{};
    FIGURE m_Figure{};

    // As the dance sheets number and name them. Throws std::invalid_argument for a type that there is not.
    void SetInfo(int sn, int id, std::string name, std::shared_ptr<ABInfo> clip);
    void SetInfo(int sn, int id, int standardBPM, std::string name, std::shared_ptr<ABInfo> clip);
    void SetInfo(std::string_view type, FIGURE figure, std::shared_ptr<ABInfo> left, std::shared_ptr<ABInfo> right);
    void SetGender(GENDER gender) { m_Gender = gender; }
};
