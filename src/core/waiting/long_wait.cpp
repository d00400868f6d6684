/*
 * Waits for a condition without a limit, and asks the player whether to leave when nothing has
 * moved for a while. Each check of the Awaitable runs LongWait::IsOver, which looks at the
 * condition, then at the open question, then at the progress. HasCome only reports what the last
 * check found, so the outcome has to be read after it.
 */
#include "core/waiting/long_wait.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "platform/scene/patience.h"

namespace {

class LongWait {
public:
    LongWait(std::function<bool()> condition, std::string question, std::function<int()> progress)
        : m_condition(std::move(condition)), m_question(std::move(question)), m_progress(std::move(progress)) {}
    LongWait(const LongWait&) = delete;
    // A wait that is dropped with its routine takes its open question along.
    ~LongWait() { TakeQuestionAway(); }

    bool IsOver() {
        m_hasCome = m_condition();
        if (m_hasCome) TakeQuestionAway();
        // While the question is open only the condition can end the wait.
        if (m_hasCome || IsAsking()) return m_hasCome;
        // The question is answered, and yes means leave: the wait ends with m_hasCome still false.
        if (m_answer && m_answer->outcome()) return true;
        Ref<UIManager> ui = UIManager::Inst();
        int before = std::exchange(m_seen, m_progress());
        // An answer still here was a no, which gives another 25 seconds. So do a change in the
        // progress, another question on the screen and a missing manager, since nobody could be
        // asked then.
        if (m_answer || m_seen != before || !ui || ui->IsAsking()) m_patience.Renew();
        m_answer.reset();
        // With the default progress, which is always 0, this depends on time alone.
        if (m_patience.IsOver()) m_answer = AskYesOrNo(m_question);
        return false;
    }
    bool HasCome() const { return m_hasCome; }

private:
    static constexpr double SECONDS = 25;

    bool IsAsking() const { return m_answer && !m_answer->isOver(); }
    void TakeQuestionAway() {
        if (IsAsking()) UIManager::Inst()->PopupClose(UITYPE::POPUP_YESORNO);
    }

    std::function<bool()> m_condition;
    std::string m_question;
    std::function<int()> m_progress;
    int m_seen = 0;
    Patience m_patience{SECONDS};
    std::optional<Awaitable<bool>> m_answer;  // of the last question
    bool m_hasCome = false;
};

}  // namespace

Awaitable<bool> AsLongAsItTakes(std::function<bool()> condition, std::string question, std::function<int()> progress) {
    auto wait = std::make_shared<LongWait>(std::move(condition), std::move(question), std::move(progress));
    // Both functions share the one LongWait, which lives until the last of them is gone.
    return {[wait] { return wait->IsOver(); }, [wait] { return wait->HasCome(); }};
}

Awaitable<bool> AsLongAsItTakes(std::function<bool()> condition, TextEnum question) {
    return AsLongAsItTakes(std::move(condition), TextManager::GetText(question));
}

std::string QuestionAboutOthers(TextEnum question) {
    return TextManager::GetText(TextEnum::Ingame_LongLoading) + "\n" + TextManager::GetText(question);
}
