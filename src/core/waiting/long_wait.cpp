#include "core/waiting/long_wait.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "platform/scene/patience.h"

namespace {

class LongWait {
public:
    LongWait(std::function<bool()> condition, std::string question, std::function<int()> progress)
        : m_condition(std::move(condition)), m_question(std::move(question)), m_progress(std::move(progress)) {}

    bool IsOver() {
        m_hasCome = m_condition();
        bool isAsking = m_answer && !m_answer->isOver();
        if (m_hasCome && isAsking) UIManager::Inst()->PopupClose(UITYPE::POPUP_YESORNO);
        if (m_hasCome || isAsking) return m_hasCome;
        if (m_answer && m_answer->outcome()) return true;
        if (m_answer) m_patience.Renew();
        m_answer.reset();
        Ref<UIManager> ui = UIManager::Inst();
        int before = std::exchange(m_seen, m_progress());
        if (m_seen != before || !ui || ui->IsAsking()) m_patience.Renew();
        if (m_patience.IsOver()) m_answer = AskYesOrNo(m_question);
        return false;
    }
    bool HasCome() const { return m_hasCome; }

private:
    static constexpr double SECONDS = 25;

    std::function<bool()> m_condition;
    std::string m_question;
    std::function<int()> m_progress;
    int m_seen = 0;
    Patience m_patience{SECONDS};
    std::optional<Awaitable<bool>> m_answer;  // none while nothing is asked
    bool m_hasCome = false;
};

}  // namespace

Awaitable<bool> AsLongAsItTakes(std::function<bool()> condition, std::string question, std::function<int()> progress) {
    auto wait = std::make_shared<LongWait>(std::move(condition), std::move(question), std::move(progress));
    return {[wait] { return wait->IsOver(); }, [wait] { return wait->HasCome(); }};
}

Awaitable<bool> AsLongAsItTakes(std::function<bool()> condition, TextEnum question) {
    return AsLongAsItTakes(std::move(condition), TextManager::GetText(question));
}
