#include "room/menu/chatting_window_fold.h"

#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ChattingWindowFold, Component, METHODS(OnClick))

void ChattingWindowFold::OnClick() {
    m_isFold = !m_isFold;
    Object().Get<Sprite>()->SetSpriteName(m_isFold ? "wait_chat_btn_upper" : "wait_chat_btn_down");
    // On a screen with bars a part of it would still be there.
    Ref<SceneObject> chat = Object().Parent()->FindChild("Chat");
    Ref<TweenPosition> drawer = Object().GetInParents<TweenPosition>();
    chat->SetActive(true);
    drawer->FinishedHandlers().Set(this, [this, chat] { chat->SetActive(!m_isFold); });
    drawer->Play(m_isFold);
}
