/*
 * Builds a couple's record from the server's packet and gives access to its decorations by kind.
 * Read takes the fields in the order in which they lie in the packet, so its lines can't be
 * reordered. Decorations pass through the header's setters there too, which turn an ID of 0 into
 * the common item of that kind.
 */
#include "social/couple/couple_data.h"

#include "core/rules/custom_function_looks.h"
#include "net/link/packet.h"

CoupleData CoupleData::Read(Packet& packet) {
    CoupleData couple;
    couple.CoupleUID = packet.ReadAsUInt32();
    couple.SenderUID = packet.ReadAsUInt32();
    couple.RecieverUID = packet.ReadAsUInt32();
    couple.SenderName = packet.ReadAsString(60);
    couple.ReceiverName = packet.ReadAsString(60);
    couple.SenderGender = GENDER(packet.ReadAsByte());
    couple.ReceiverGender = GENDER(packet.ReadAsByte());
    couple.SenderContribute = packet.ReadAsUInt32();
    couple.ReceiverContribute = packet.ReadAsUInt32();
    couple.IsMarried = packet.ReadAsByte();
    couple.CoupleDay = packet.ReadAsString(60);
    couple.MarryDay = packet.ReadAsString(60);
    couple.BreakupSuggesterUID = packet.ReadAsUInt32();
    couple.BreakupSuggestDay = packet.ReadAsString(60);
    couple.IntroduceContextLength = packet.ReadAsUInt16();
    // The count just read is doubled for the string: a count of 5 asks for 10.
    couple.IntroduceContext = packet.ReadAsString(2 * couple.IntroduceContextLength);
    couple.CoupleElapsedDay = packet.ReadAsUInt32();
    couple.CoupleLevel = packet.ReadAsUInt32();
    couple.CoupleLoveMeter = packet.ReadAsUInt32();
    couple.SetPose(packet.ReadAsUInt32());
    couple.SetBg(packet.ReadAsUInt32());
    couple.SetSkin(packet.ReadAsUInt32());
    couple.SetFlower(packet.ReadAsUInt32());
    // The sender's look comes first. Of the two nested reads the inner one runs first and takes
    // the length.
    for (FigureChar* look : {&couple.SenderFigure, &couple.ReceiverFigure})
        *look = CustomFunction::GetFigure(packet.ReadAsString(2 * packet.ReadAsUInt16()));
    return couple;
}

uint32_t CoupleData::GetCoupleItemID(COUPLE_TYPE type) const {
    switch (type) {
        case COUPLE_TYPE::Flower:
            return m_flower;
        case COUPLE_TYPE::Pose:
            return m_pose;
        case COUPLE_TYPE::Skin:
            return m_skin;
        case COUPLE_TYPE::Background:
            return m_bg;
        default:
            return 0;
    }
}

// A kind other than these four changes nothing. Setting Flower to 0 stores 1, which
// GetCoupleItemID then returns.
void CoupleData::SetCoupleItemID(COUPLE_TYPE type, uint32_t id) {
    if (type == COUPLE_TYPE::Flower) SetFlower(id);
    if (type == COUPLE_TYPE::Pose) SetPose(id);
    if (type == COUPLE_TYPE::Skin) SetSkin(id);
    if (type == COUPLE_TYPE::Background) SetBg(id);
}
