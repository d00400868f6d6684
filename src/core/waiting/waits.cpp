#include "core/waiting/waits.h"

#include "app/scene_manager.h"
#include "assets/asset_bundle_loader.h"
#include "assets/bundle_data_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_manager.h"
#include "platform/scene/patience.h"
#include "platform/scene/scene.h"
#include "requests/feedback.h"

// ---- Conditions

Awaitable<bool> Within(double seconds, std::function<bool()> condition) {
    auto isTrue = std::make_shared<bool>(false);
    return {[isTrue, condition = std::move(condition), patience = Patience(seconds)]() mutable {
                *isTrue = condition();
                return *isTrue || patience.IsOver();
            },
            [isTrue] { return *isTrue; }};
}

Awaitable<bool> Needed(std::function<bool()> condition) {
    Awaitable<bool> wait = Within(LONGEST_WAIT, std::move(condition));
    return {wait.isOver, [outcome = wait.outcome] {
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
    if (!ui->Loaded(type)) StartLoadingScreen(type, life);
    return {[ui, type] { return ui->Loaded(type) || !ui->IsOnItsWay(type); },
            [ui, type]() -> Ref<SceneObject> {
                if (!ui->Loaded(type) && ui->HasFailed(type)) Feedback::NoAnswer();
                return ui->UIObj(type);
            }};
}

// ---- Assets

namespace {

// One use of an asset, which ends with the last holder of this.
std::shared_ptr<void> UseOfAsset(std::shared_ptr<ABInfo> info) {
    return {nullptr, [cache = Ref<BundleDataManager>(BundleDataManager::Inst()), info](void*) {
                if (cache) cache->UnloadObject(info);
            }};
}

// Owns the callbacks of a load, so that it ends with the routine that waits.
template <class T>
struct Arrival : Lifetime {
    Ref<AssetBundleLoader> loader = AssetBundleLoader::Inst();
    std::optional<T> outcome;

    void Fail() { outcome = T(); }
    bool IsOver() const { return outcome || !loader; }
};

// A copy that its routine hasn't lived to take is nobody's.
struct CopyArrival : Arrival<Ref<SceneObject>> {
    ~CopyArrival() override {
        if (outcome && *outcome) Scene::Destroy(outcome->Get());
    }
};

template <class T>
Awaitable<T> WaitForArrival(std::shared_ptr<Arrival<T>> arrival) {
    return {[arrival] { return arrival->IsOver(); },
            [arrival] { return std::exchange(arrival->outcome, T()).value_or(T()); }};
}

}  // namespace

// On a copy: keeps in memory what it was made from.
class KeptAsset : public Component {
    COMPONENT(KeptAsset)
public:
    void OnDestroy() override { Use = nullptr; }

    std::shared_ptr<void> Use;
};
REFLECT(KeptAsset, Component)

Awaitable<std::shared_ptr<Texture>> LoadPicture(std::shared_ptr<ABInfo> info) {
    using Picture = std::shared_ptr<Texture>;
    auto arrival = std::make_shared<Arrival<Picture>>();
    auto arrived = [to = arrival.get(), info](const Picture& picture) {
        auto both = std::make_shared<std::pair<Picture, std::shared_ptr<void>>>(picture, UseOfAsset(info));
        to->outcome = picture ? Picture(both, picture.get()) : nullptr;
    };
    arrival->loader->LoadTexture(info, {*arrival, arrived}, {arrival.get(), &Arrival<Picture>::Fail});
    return WaitForArrival(arrival);
}

Awaitable<Ref<SceneObject>> LoadCopyOf(std::shared_ptr<ABInfo> info) {
    auto arrival = std::make_shared<CopyArrival>();
    auto arrived = [to = arrival.get(), info](Ref<SceneObject> copy, int) {
        copy->Add<KeptAsset>().Use = UseOfAsset(info);
        to->outcome = copy;
    };
    arrival->loader->LoadAsset(info, -1, {*arrival, arrived}, {arrival.get(), &CopyArrival::Fail});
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
    return {[question, ui] { return question->isYes || !ui; }, [question] { return question->isYes == true; }};
}

Awaitable<bool> AskYesOrNo(TextEnum text, YesNoPopup_ButtonType buttons) {
    return AskYesOrNo(TextManager::GetText(text), buttons);
}

Wait TellAndWait(const std::string& text) {
    Ref<UIManager> ui = UIManager::Inst();
    if (ui) ui->Popup_OK(text);
    return Until([ui] { return !ui || !ui->IsShowing(UITYPE::POPUP_OK); });
}

Wait TellAndWait(TextEnum text) {
    return TellAndWait(TextManager::GetText(text));
}
