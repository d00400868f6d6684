#include "room/menu/chatting_window_fold.h"

#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ChattingWindowFold, Component, METHODS(OnClick))

void ChattingWindowFold::OnClick() {
    m_isFold = !m_isFold;
    Object().Get<Sprite>()->SetSpriteName(m_isFold ? "wait_chat_btn_upper" : "wait_chat_btn_down");
    Object().GetInParents<TweenPosition>()->Play(m_isFold);
}
