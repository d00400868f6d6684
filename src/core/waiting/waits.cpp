/*
 * Turns conditions, loads and questions into things a routine can co_await. Each Awaitable is a
 * pair of functions, one that tells whether the wait is over and one that gives the outcome, and
 * both share a small state on the heap. For loads and questions that state is also the Lifetime to
 * which the callback is tied, so a late answer finds nobody once the routine has gone. Missing
 * managers end a question or a notice at once instead of blocking it.
 */
#include "core/waiting/waits.h"

#include "app/scene_manager.h"
#include "assets/asset_bundle_loader.h"
#include "assets/asset_use.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_manager.h"
#include "platform/scene/patience.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"

// ---- Conditions

Awaitable<bool> Within(double seconds, std::function<bool()> condition) {
    // Shared, because the check writes it and the outcome reads it from another function.
    auto isTrue = std::make_shared<bool>(false);
    return {[isTrue, condition = std::move(condition), patience = Patience(seconds)]() mutable {
                *isTrue = condition();
                // The condition is looked at before the time, so one that comes true at the last
                // check still counts.
                return *isTrue || patience.IsOver();
            },
            [isTrue] { return *isTrue; }};
}

Awaitable<bool> Needed(std::function<bool()> condition) {
    Awaitable<bool> wait = Within(LONGEST_WAIT, std::move(condition));
    return {wait.isOver, [outcome = wait.outcome] {
                // Reading the outcome is what tells the player of the failure, so it is told again
                // with every reading.
                if (!outcome()) Feedback::NoAnswer();
                return outcome();
            }};
}

// ---- Screens

static void StartLoadingScreen(UITYPE type, ScreenLife life) {
    switch (life) {
        case ScreenLife::OfScene:
            return SceneManager::Inst()->CreateUI_AddScene(type, false);
        case ScreenLife::PopupOfScene:
            return SceneManager::Inst()->CreatePopup_AddScene(type);
        case ScreenLife::Lasting:
            return UIManager::Inst()->CreateUI(type);
        case ScreenLife::LastingPopup:
            return UIManager::Inst()->PopupUI(type);
        case ScreenLife::Independent:
            return UIManager::Inst()->CreateIndependentUI(type);
    }
}

// It needs no limit of its own: a download fails when its bytes stop coming.
Awaitable<Ref<SceneObject>> LoadScreen(UITYPE type, ScreenLife life) {
    Ref<UIManager> ui = UIManager::Inst();
    // A window that is already there isn't asked for again, and the wait is over at its first
    // check.
    if (!ui->Loaded(type)) StartLoadingScreen(type, life);
    // Also over when the window is neither there nor coming, as after a failure or when it was
    // closed on its way.
    return {[ui, type] { return ui->Loaded(type) || !ui->IsOnItsWay(type); },
            [ui, type]() -> Ref<SceneObject> {
                // Only a failed load is told. For a window that was closed meanwhile the caller
                // just gets no object.
                if (!ui->Loaded(type) && ui->HasFailed(type)) Feedback::NoAnswer();
                return ui->UIObj(type);
            }};
}

// ---- Assets

namespace {

// Owns the callbacks of a load, so that it ends with the routine that waits.
template <class T>
struct Arrival : Lifetime {
    // When the loader goes, no callback can be expected any more, and the wait ends with an empty
    // result.
    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    std::optional<T> outcome;
};

struct CopyArrival : Arrival<Ref<SceneObject>> {
    std::shared_ptr<AssetUse> use = std::make_shared<AssetUse>();

    // A copy that its routine hasn't lived to take is nobody's.
    ~CopyArrival() override {
        // Here only a copy that wasn't taken is left, since taking it puts an empty reference in
        // its place.
        if (outcome && *outcome) Scene::Destroy(outcome->Get());
    }
};

template <class T>
Awaitable<T> WaitForArrival(std::shared_ptr<Arrival<T>> arrival) {
    // An outcome may hold an empty value: the load has then ended without a result, which also
    // ends the wait.
    return {[arrival] { return arrival->outcome || !arrival->loader; },
            [arrival] { return std::exchange(arrival->outcome, T()).value_or(T()); }};
}

}  // namespace

// On a copy: keeps in memory what it was made from.
class KeptAsset : public Component {
    COMPONENT(KeptAsset)
public:
    std::shared_ptr<AssetUse> Use;
};
REFLECT(KeptAsset, Component)

Awaitable<std::shared_ptr<Texture>> LoadPicture(std::shared_ptr<ABInfo> info) {
    auto arrival = std::make_shared<Arrival<AssetUse::Picture>>();
    // The callback has only a plain pointer, so it doesn't keep the arrival alive. The Lifetime
    // passed with it guards its use.
    auto arrived = [to = arrival.get()](AssetUse::Picture picture) { to->outcome = std::move(picture); };
    AssetUse::LoadPicture(std::move(info), {*arrival, arrived});
    return WaitForArrival(arrival);
}

Awaitable<Ref<SceneObject>> LoadCopyOf(std::shared_ptr<ABInfo> info) {
    auto arrival = std::make_shared<CopyArrival>();
    auto arrived = [to = arrival.get()](Ref<SceneObject> copy) {
        // The copy takes a share in the AssetUse. The arrival's own share goes with the wait,
        // while the copy may stay much longer.
        if (copy) copy->Add<KeptAsset>().Use = to->use;
        to->outcome = copy;
    };
    arrival->use->LoadModel(std::move(info), AssetUse::Source::Plain, {*arrival, arrived});
    // The type is named because it can't be deduced from a pointer to the derived CopyArrival.
    return WaitForArrival<Ref<SceneObject>>(arrival);
}

// ---- The player

Awaitable<bool> AskYesOrNo(const std::string& text, YesNoPopup_ButtonType buttons) {
    struct Question : Lifetime {
        std::optional<bool> isYes;
        void Answer(bool answer) { isYes = answer; }
    };
    auto question = std::make_shared<Question>();
    Ref<UIManager> ui = UIManager::Inst();
    if (ui) ui->Popup_YesOrNo(text, {question.get(), &Question::Answer}, buttons);
    // No answer counts as no. Without a manager the wait is over at once, with that outcome.
    return {[question, ui] { return question->isYes || !ui; }, [question] { return question->isYes == true; }};
}

Awaitable<bool> AskYesOrNo(TextEnum text, YesNoPopup_ButtonType buttons) {
    return AskYesOrNo(TextManager::GetText(text), buttons);
}

Wait TellAndWait(const std::string& text) {
    Ref<UIManager> ui = UIManager::Inst();
    if (ui) ui->Popup_OK(text);
    // This watches the kind of window, not this one text: another notice shown in the same window
    // prolongs the wait.
    return Until([ui] { return !ui || !ui->IsShowing(UITYPE::POPUP_OK); });
}

Wait TellAndWait(TextEnum text) {
    return TellAndWait(TextManager::GetText(text));
}
