/*
 * Shows the players around the bridge and the board of record holders. The view hands out its
 * slots by place and remembers them by nickname, so that a chat message finds its speaker. A slot
 * films its avatar, writes the player's details, and plays each result as a timed routine that a
 * newer result or the player's leaving cuts short. The board stays hidden until it gets data and
 * grows its list by copying the first name's label.
 */
#include "games/bridge/hud/rudeva_bridge_character_view.h"

#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "games/common/avatar_portrait.h"
#include "games/common/chat_balloon.h"
#include "games/common/money_text.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/chat_types.h"

REFLECT(RudevaBridge_ViewSlot, Component,
        FIELDS(texView, spMessage, lbIQ, lbNicname, lbGold, m_answer, spResult, spBulb, spAnswerColor, spRank,
               spMyLine))
REFLECT(RudevaBridge_CharacterView, Component, FIELDS(viewSlots))
REFLECT(RudevaBridge_HallofFame, Component, FIELDS(grid, m_record, lbNicname))

// ---- One player

// Without a text its ground isn't there either.
static void Write(Label& label, const std::string& text) {
    label.SetText(text);
    label.Object().SetActive(!text.empty());
}

void RudevaBridge_ViewSlot::Clear() {
    // A result still on display would wake after its six seconds and write gold into the emptied
    // slot.
    ieResult.Stop();
    texView->Clear();
    spMessage->Hide();
    ShowNobody();
}

void RudevaBridge_ViewSlot::ShowNobody() {
    for (Ref<Label> label : {lbIQ, lbNicname, lbGold}) Write(*label, "");
    for (Ref<Sprite> sprite : {spAnswerColor, spRank, spMyLine}) sprite->SetEnabled(false);
    spResult->Object().SetActive(false);
    spBulb->SetAlpha(0);
}

void RudevaBridge_ViewSlot::SetData(const UserInfo& user, Ref<SceneObject> avatar) {
    constexpr float DISTANCE = 2;
    texView->Film(avatar, AvatarPortrait::HeightOf(user.m_FigureChar.m_Figure), DISTANCE, Layers::Mask({"Default"}));
    Write(*lbIQ, fmt::format("IQ.{}", user.IQ));
    Write(*lbNicname, user.NickName());
    Write(*lbGold, "0");
    spMyLine->SetEnabled(user.IsPlayer());
}

void RudevaBridge_ViewSlot::Message(const std::string& strMsg) {
    spMessage->Say(strMsg);
}

void RudevaBridge_ViewSlot::ShowBulb() {
    spBulb->SetAlpha(1);
}

void RudevaBridge_ViewSlot::Result(const std::string& strResult, bool isSuccess, int rank, int amountGold,
                                   int changeGold) {
    // Ends a display that is still in its six seconds, so that its tail can't hide the new
    // balloon.
    ieResult.Stop();
    ieResult = ShowResult(strResult, isSuccess, rank, amountGold, changeGold);
}

// The text is taken by value because the routine outlives the call that started it; a reference
// could dangle after the wait.
Routine RudevaBridge_ViewSlot::ShowResult(std::string strResult, bool isSuccess, int rank, int amountGold,
                                          int changeGold) {
    constexpr double TO_READ = 6;
    spBulb->SetAlpha(0);
    spResult->Object().SetActive(true);
    spResult->SetSpriteName(isSuccess ? "bridge_balloon_success" : "bridge_balloon_fail");
    m_answer->SetText(strResult);
    // Rank 0 stands for no rank. Unlike the balloon and the colour, a rank isn't switched off
    // after the wait and stays until the next result or Clear.
    spRank->SetEnabled(rank >= 1);
    if (rank >= 1) spRank->SetSpriteName(fmt::format("bridge_rank{}", rank));
    spAnswerColor->SetEnabled(true);
    spAnswerColor->SetSpriteName(isSuccess ? "bridge_slot_O" : "bridge_slot_X");
    // The total with its change is shown while the balloon is up; afterwards the plain total takes
    // its place.
    lbGold->SetText(MoneyWithChange(amountGold, changeGold));
    co_await Seconds(TO_READ);
    lbGold->SetText(std::to_string(amountGold));
    spAnswerColor->SetEnabled(false);
    spResult->Object().SetActive(false);
}

// ---- All of them

void RudevaBridge_CharacterView::OnCreate() {
    EventHub::OnChat.Add(this, &RudevaBridge_CharacterView::Chat);
}

// Players beyond the last slot get null, which callers check for, and aren't entered by name, so
// their chat has no balloon. If two share a nickname, the later slot takes over the entry and the
// chat.
Ref<RudevaBridge_ViewSlot> RudevaBridge_CharacterView::GetSlot(int i, const std::string& nicName) {
    if (i < 0 || i >= int(viewSlots.size())) {
        Log::Error("Erorr RudevaBridge_CharacterView SetSlotPos Index : {}", i);
        return nullptr;
    }
    return dicViewSlot[nicName] = viewSlots[size_t(i)];
}

void RudevaBridge_CharacterView::Chat(const std::string& name, const std::string& chat, ChatType type) {
    auto speaker = dicViewSlot.find(name);
    if (type == ChatType::General && speaker != dicViewSlot.end()) speaker->second->Message(chat);
}

// ---- The board

void RudevaBridge_HallofFame::OnCreate() {
    lbNicname->SetText("");
    Hide();
}

void RudevaBridge_HallofFame::SetData(int maxLevel, const std::vector<std::string>& nicnames) {
    Object().SetActive(true);
    m_record->SetText(fmt::format("<최고 문제 : {}>", maxLevel));
    // The exchange empties the list while the old copies are destroyed, so calling this again
    // doesn't pile up names.
    for (Ref<SceneObject> name : std::exchange(m_moreNames, {})) Scene::Destroy(name);
    lbNicname->SetText(nicnames.empty() ? "" : nicnames[0]);
    // The first name sits in lbNicname itself, so three names need two copies.
    for (size_t i = 1; i < nicnames.size(); ++i) {
        SceneObject& name = Scene::Copy(lbNicname->Object(), lbNicname->Object().Parent());
        name.Get<Label>()->SetText(nicnames[i]);
        m_moreNames.push_back(name);
    }
    // Comes after the copying, so that the new labels are laid out as well.
    grid->Reposition();
}
