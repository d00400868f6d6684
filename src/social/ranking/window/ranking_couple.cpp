/*
 * Shows one couple of the ranking with names, shares, background and pose, taken from the
 * CoupleData that Show is given. CoupleShares works out the widths and sprites of the two gauges,
 * and ItemTable turns the couple's background and pose numbers into what is drawn. Close takes the
 * figures and the texture away again.
 */
#include "social/ranking/window/ranking_couple.h"

#include "avatar/model/player_info.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/couple/couple_data.h"
#include "social/couple/couple_shares.h"
#include "social/couple/couple_window_ui.h"

REFLECT(RankingCouple, Component,
        FIELDS(CoupleWin, CoupleBgTexture, User1Gage, User2Gage, User1Name, User2Name, CoupleTitle))

void RankingCouple::Show(const CoupleData& data) {
    const uint32_t player = PlayerInfo::Inst()->m_UID;
    // The player may be either of the two, as sender or as receiver.
    m_isOwn = data.SenderUID == player || data.RecieverUID == player;
    Object().SetActive(true);
    CoupleShares shares = CoupleShares::Of(data);
    User1Gage->SetSpriteName(shares.senderSprite);
    User2Gage->SetSpriteName(shares.receiverSprite);
    User1Gage->SetWidth(shares.sender);
    User2Gage->SetWidth(shares.receiver);
    User1Name->SetText(data.SenderName);
    User2Name->SetText(data.ReceiverName);
    if (shares.title) CoupleTitle->SetText(*shares.title);

    ItemTable& items = *ItemManager::Item();
    if (CoupleInfo* background = items.GetCoupleInfo(int(data.Bg()))) CoupleBgTexture->SetTexture(background->ABInfo);
    if (CoupleInfo* pose = items.GetCoupleInfo(int(data.Pose())))
        CoupleWin->Rendering(data.SenderFigure, data.ReceiverFigure, *pose);
    else
        CoupleWin->Close();  // those who were shown before have other names
}

void RankingCouple::Close() {
    // m_isOwn may stay as it was, since ShowsOthers also asks whether the object is active.
    CoupleWin->Close();
    CoupleBgTexture->Remove();
    Object().SetActive(false);
}
