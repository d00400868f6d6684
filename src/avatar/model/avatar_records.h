#pragma once
#include "assets/address_records.h"
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"

#define TITLESTYLE_LIST(X) X(NONE, 0) X(VERYGOOD, 1) X(GOOD, 2) X(BAD, 3) X(VERYBAD, 4) X(UNIQUE, 5)
ENUM(TitleStyle, TITLESTYLE_LIST)

// A title, as it reads before another one and as it reads last.
struct TitleInfo {
    int id = 0;
    TitleStyle m_Style{};
    std::string m_Front;
    std::string m_Back;

    bool IsGoodTitle() const { return m_Style != TitleStyle::BAD && m_Style != TitleStyle::VERYBAD; }
};

// A style of speech balloons, in its three sizes.
struct BalloonInfo {
    int ID = 0;
    std::string Size10;
    float Size10BalloonPosx = 0;
    float Size10BalloonPosy = 0;
    float Size10BalloonPosz = 0;
    float Size10FontPosx = 0;
    float Size10FontPosy = 0;
    float Size10FontPosz = 0;
    std::shared_ptr<ABInfo> Size10ABInfo;
    std::vector<std::shared_ptr<ABInfo>> Size10List;
    std::string Size20;
    float Size20BalloonPosx = 0;
    float Size20BalloonPosy = 0;
    float Size20BalloonPosz = 0;
    float Size20FontPosx = 0;
    float Size20FontPosy = 0;
    float Size20FontPosz = 0;
    std::shared_ptr<ABInfo> Size20ABInfo;
    std::vector<std::shared_ptr<ABInfo>> Size20List;
    std::string Size40;
    float Size40BalloonPosx = 0;
    float Size40BalloonPosy = 0;
    float Size40BalloonPosz = 0;
    float Size40FontPosx = 0;
    float Size40FontPosy = 0;
    float Size40FontPosz = 0;
    std::shared_ptr<ABInfo> Size40ABInfo;
    std::vector<std::shared_ptr<ABInfo>> Size40List;
    float FontColora = 0;
    float FontColorr = 0;
    float FontColorg = 0;
    float FontColorb = 0;
    int Acc_ID = 0;  // the accessory that chooses the style
};

// A frame of an animated balloon.
struct BalloonAni {
    std::string fileName;
    int frame = 0;  // in 1/30 s
};

#define COLLECTIONBONUS_LIST(X) X(None, 0) X(Exp, 1) X(Beat, 2) X(Love, 3) X(Fam, 4)
ENUM(CollectionBonus, COLLECTIONBONUS_LIST)

// A collection of items. The four item lists are parallel.
struct CollectionData {
    uint32_t m_UID = 0;
    int m_Count = 0;
    std::vector<int> m_FemaleItemID;
    std::vector<TABLE_TYPE> m_FemaleItemType;
    std::vector<int> m_MaleItemID;
    std::vector<TABLE_TYPE> m_MaleItemType;
    CollectionBonus m_BonusType{};
    float m_BonusValue = 0;
    std::string m_CollectionName;
    float m_bonusexp = 0;
    float m_bonusbeat = 0;
    float m_bonusLove = 0;
    float m_bonusFam = 0;
    std::string m_Season;
};

// A character that the game shows as a user.
struct SpecialChar {
    int Level = 0;
    int SpeechBalloonID = 0;
    FIGURE Figure{};
    int Hair = 0;
    int Pants = 0;
    int Shoes = 0;
    int Tunic = 0;
    int Face = 0;
    int Set = 0;
    std::string NickName;
    std::vector<std::string> AccesoryID;  // item ids, in decimal
};
