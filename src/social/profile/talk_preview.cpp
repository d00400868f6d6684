/*
 * Shows the newest guest book notes as a column of balloons, or a hint when there are none.
 * Drawing waits a moment, and each new list restarts the wait, so a burst of notes is laid out
 * once.
 */
#include "social/profile/talk_preview.h"

#include "social/notes/talk_speech_balloon.h"
#include "social/profile/character_info_ui.h"

REFLECT(TalkPreview, Component, FIELDS(m_Talk, m_Empty), METHODS(OnClick))

void TalkPreview::Show(Notes newestFirst) {
    m_notes = std::move(newestFirst);
    m_show.Stop();
    // While inactive the notes are only kept; OnEnable shows them later.
    if (IsActive()) m_show = ShowSoon();
}

Routine TalkPreview::ShowSoon() {
    co_await Seconds(0.1);
    m_Empty->SetActive(m_notes.empty());
    float y = 0;
    for (size_t i = 0; i < m_Talk.size(); ++i) {
        SceneObject& balloon = m_Talk[i]->Object();
        balloon.SetActive(i < m_notes.size());
        if (i >= m_notes.size()) continue;
        m_Talk[i]->SetText(*m_notes[i]);
        // Read after SetText, as the height depends on the text. Balloons are placed by their
        // middle: heights of 40 and 60 put them at -20 and -70.
        float half = float(m_Talk[i]->Height()) / 2;
        balloon.SetLocalPosition({0, y -= half, 0});
        y -= half;
    }
}

void TalkPreview::OnClick() {
    CharacterInfo_UI::Inst()->Guest();
}
