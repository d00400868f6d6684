#pragma once
#include "avatar/model/figure_char.h"
#include "core/screens/particle_type.h"
#include "modes/meeting_types.h"
#include "room/room_types.h"

// Another player, or a character that the game plays, as this client knows them in a room, a mode or a list.
struct UserInfo {
    bool m_isConnected = true;
    int m_SlotNum = 0;
    bool m_isReady = false;
    bool m_isDownComplete = true;  // has the downloads that the room waits for
    ENTER_TYPE m_EnterType{};
    bool m_isMaster = false;
    uint32_t m_UID = 0;
    bool m_isDone = false;
    TEAM m_Team = TEAM::NONE;
    GENDER Gender = GENDER::NONE;
    int Level = 1;
    uint32_t FamUID = 0;
    std::string FamName;
    int LadderGrade = 0;
    int SpeechBalloonID = 1;
    int TitleID1 = 0;
    int TitleID2 = 0;
    int TitleID3 = 0;
    int SelectedTitle = 0;  // chosen for the anonymous name
    int MeetingGender = 0;  // 1 male, 2 female
    std::string MeetingNickName;
    std::string RotationRoomNickName;
    int EventBalloonID = 0;
    bool m_isLeft = false;  // the side in a paired dance
    bool m_partnerIsAdult = false;
    int m_positionNumber = -1;  // the place on a mode's stage
    bool m_isObserver = false;
    std::string m_nickName = "테스트";
    int IQ = 1;
    bool isQuit = false;
    bool isGameOver = false;
    MeetingGenderType m_MeetingSlotType = MeetingGenderType::None;
    int m_Icon = 0;
    int m_petLevel = 0;
    std::string m_petName;
    FigureChar m_FigureChar;
    PARTICLE_TYPE particleType = PARTICLE_TYPE::NONE;
    bool m_isNPC = false;

    // The name to show: in meeting and rotation rooms players go by room names.
    std::string NickName() const;
    void SetNickName(const std::string& name) { m_nickName = name; }
    const std::string& OriginalNickName() const { return m_nickName; }
    bool IsPlayer() const;  // the local player

    void SetBody(const FigureChar& look);  // all but the accessories

    // The look's own fields, to read and to write, without a look into the catalogue.
    FIGURE& Figure() { return m_FigureChar.m_Figure; }
    int& Set() { return m_FigureChar.m_Set; }
    int& Face() { return m_FigureChar.m_Face; }
    int& Hair() { return m_FigureChar.m_Hair; }
    int& Pants() { return m_FigureChar.m_Pants; }
    int& Shoes() { return m_FigureChar.m_Shoes; }
    int& Tunic() { return m_FigureChar.m_Tunic; }
    std::vector<int>& m_Acc() { return m_FigureChar.m_AccList; }
    FigureChar& GetFigureChar() { return m_FigureChar; }
    void AccesoryID(int id) { m_FigureChar.AddAcc(id); }
    void ResetAcc() { m_FigureChar.ResetAcc(); }
    std::string m_DualRideName() const { return m_FigureChar.GetDualRideName(); }
    int m_DualRideID() const;  // -1 without one

    void SetParticleType(PARTICLE_TYPE type) { particleType = type; }
    // Each request is taken once.
    PARTICLE_TYPE GetParticleType() { return std::exchange(particleType, PARTICLE_TYPE::NONE); }
};
