#pragma once
#include "avatar/model/figure_char.h"
#include "data/catalogue/item_types.h"

class Packet;

// A couple as the server describes it. The sender is who proposed.
struct CoupleData {
    uint32_t CoupleUID = 0;
    uint32_t SenderUID = 0, RecieverUID = 0;
    std::string SenderName, ReceiverName;
    GENDER SenderGender{}, ReceiverGender{};
    uint32_t SenderContribute = 0, ReceiverContribute = 0;
    uint8_t IsMarried = 0;
    std::string CoupleDay, MarryDay;
    uint32_t BreakupSuggesterUID = 0;  // 0 while nobody wants to part
    std::string BreakupSuggestDay;
    uint16_t IntroduceContextLength = 0;
    std::string IntroduceContext;
    uint32_t CoupleElapsedDay = 0, CoupleLevel = 0, CoupleLoveMeter = 0;
    FigureChar SenderFigure, ReceiverFigure;

    static CoupleData Read(Packet& packet);

    // What decorates their page. 0 stands for the item that every couple has.
    uint32_t Flower() const { return m_flower; }
    uint32_t Bg() const { return m_bg; }
    uint32_t Pose() const { return m_pose; }
    uint32_t Skin() const { return m_skin; }
    void SetFlower(uint32_t id) { m_flower = id ? id : 1; }
    void SetBg(uint32_t id) { m_bg = id ? id : 2; }
    void SetPose(uint32_t id) { m_pose = id ? id : 3; }
    void SetSkin(uint32_t id) { m_skin = id ? id : 4; }
    uint32_t GetCoupleItemID(COUPLE_TYPE type) const;  // 0 for a kind that couples don't have
    void SetCoupleItemID(COUPLE_TYPE type, uint32_t id);

private:
    uint32_t m_pose = 0, m_bg = 0, m_skin = 0, m_flower = 0;
};
