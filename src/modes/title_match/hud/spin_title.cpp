/*
 * Slides signs down a column, gives each a new title when it wraps round, and halts on the title
 * it is handed. Play is the clock: it raises m_Play, which lets OnFrame move the rows, and lowers
 * it before Stop lays out the front row. OnStart has to space and fill the rows first, as the
 * wrapping relies on even gaps.
 */
#include "modes/title_match/hud/spin_title.h"

#include "app/resources_file_define.h"
#include "avatar/model/avatar_records.h"
#include "avatar/model/title_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(SetTitlePrint, Component, FIELDS(Label, Sprite, IsLarge, TypeGood, TypeBad))
REFLECT(SetTitlePrint_Spin, SetTitlePrint)
REFLECT(SpinTitle, Component, FIELDS(m_Print, Speed))

static constexpr float ROW = 150;

// ---- A sign

void SetTitlePrint::SetTitle(const TitleInfo& title) {
    using Signs = ResourcesFileDefine::TitleMatch;
    bool isGood = title.IsGoodTitle();
    Label->SetText(title.m_Back);
    // ::Label is the class; a plain Label here means the member that hides it.
    Label->SetEffect(::Label::Effect::Outline8, isGood ? TypeGood : TypeBad, {2, 2});
    const char* large = isGood ? Signs::GoodTitleBG_Large : Signs::BadTitleBG_Large;
    Sprite->SetSpriteName(IsLarge ? large : isGood ? Signs::GoodTitleBG_Small : Signs::BadTitleBG_Small);
}

void SetTitlePrint_Spin::SetRandom(bool isGood) {
    m_isGood = isGood;
    // When no title is found, the sign keeps the one it had.
    if (auto title = TitleManager::GetRandom(isGood)) SetTitle(*title);
}

// ---- The wheel

void SpinTitle::OnStart() {
    for (size_t i = 0; i < m_Print.size(); ++i) {
        m_Print[i]->Object().SetLocalPosition({0, ROW * float(i), 0});
        m_Print[i]->SetRandom(i % 2 == 0);
    }
}

void SpinTitle::OnFrame() {
    if (!m_Play) return;
    for (const Ref<SetTitlePrint_Spin>& row : m_Print) {
        glm::vec3 place = row->Object().LocalPosition();
        place.y += Time::Delta() * Speed;
        if (place.y < -ROW) {
            // A whole lap is added, not a fixed place set, so the overshoot is kept and the rows
            // stay ROW apart: with five rows, -152 becomes 598.
            place.y += ROW * float(m_Print.size());
            row->Change();
        }
        row->Object().SetLocalPosition(place);
    }
}

// In real time: the music doesn't wait for it.
Routine SpinTitle::Play(std::shared_ptr<TitleInfo> title) {
    constexpr float WAITS = 1, TURNS = 3;
    co_await RealSeconds(WAITS);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Title_Select1);
    m_Play = true;
    co_await RealSeconds(TURNS);
    // Lowered before Stop, or the next frame would push the front row off its place. Without a
    // title the rows simply stay where they are.
    m_Play = false;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_Title_Select2);
    if (title) Stop(*title);
    // 1 and 3 seconds are gone, so 2 of the 6 remain to read the title.
    co_await RealSeconds(SECONDS - WAITS - TURNS);
}

void SpinTitle::Stop(const TitleInfo& title) {
    for (const Ref<SetTitlePrint_Spin>& row : m_Print) row->Object().SetActive(row == m_Print.front());
    m_Print.front()->Object().SetLocalPosition(glm::vec3(0));
    m_Print.front()->SetTitle(title);
}
