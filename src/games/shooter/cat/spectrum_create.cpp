/*
 * Runs the screens between the title and a new cat, and the way into the list of cats. OnPass
 * changes the place, OnApproach draws a cat's type, and OnCreateCat checks the name, stores the
 * cat and has Greet lead on to the list. The animations of these three share m_place, and none of
 * them starts while it runs, so one step can't cut into another. Whether any of this is open is
 * read from mainPanel's alpha.
 */
#include "games/shooter/cat/spectrum_create.h"

#include "core/rules/custom_function_texts.h"
#include "games/shooter/cat/cat_cards.h"
#include "games/shooter/cat/spectrum_playerprefs.h"
#include "games/shooter/kit/frames.h"
#include "games/shooter/kit/screen_parts.h"
#include "games/shooter/kit/spectrum_define.h"
#include "games/shooter/play/spectrum_music_player.h"
#include "net/link/network_manager.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/time.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"

REFLECT(Spectrum_Create, Component,
        FIELDS(mainPanel, adoptPanel, appearPanel, placeBase, adoptBaseTransform, adoptGlowTransform, placeTexture,
               adoptCatSprite, placeComment, positiveComment, negativeComment, appearLabel, nameInput, placeTextures,
               placeComments, positiveComments, negativeComments),
        METHODS(OnCatList, OnBack, OnPass, OnApproach, OnNamingCheck, OnCreateCat))

using Define = Spectrum_Define;
using Store = Spectrum_Playerprefs;

static constexpr size_t NAME_LENGTH_LIMIT = 24;  // bytes

// All is closed at the start, but the first place is already set up, so AdoptCat need only show
// it.
void Spectrum_Create::OnCreate() {
    catInfo = PartOfScreen<Spectrum_CatInfo>(*this);
    catList = PartOfScreen<Spectrum_CatList>(*this);
    musicPlayer = PartOfScreen<Spectrum_MusicPlayer>(*this);
    for (Ref<Panel> panel : {mainPanel, adoptPanel, appearPanel}) panel->SetAlpha(0);
    ShowPlace();
}

void Spectrum_Create::SetTitleHidden(bool isHidden) {
    musicPlayer->SetTitleMenu(!isHidden);
    musicPlayer->SetBars(!isHidden);
}

void Spectrum_Create::MessagePopup(const std::string& message) {
    musicPlayer->SetMessagePopup(message);
}

bool Spectrum_Create::CatLimited() const {
    return Store::GetCatCount() >= MOST_CATS;
}

// ---- Places

void Spectrum_Create::AdoptCat() {
    catInfo->InactiveCatInfo();
    catList->InactiveCatList();
    adoptPanel->SetAlpha(0);
    placeBase->SetActive(true);
    SetTitleHidden(true);
    mainPanel->SetAlpha(1);
}

// The four lists go together entry by entry, so the comments must reach as far as placeTextures.
void Spectrum_Create::ShowPlace() {
    placeTexture->SetSpriteName(placeTextures.at(placeTextureIndex));
    placeComment->SetText(placeComments.at(placeTextureIndex));
    positiveComment->SetText(positiveComments.at(placeTextureIndex));
    negativeComment->SetText(negativeComments.at(placeTextureIndex));
}

void Spectrum_Create::SetPlace(float brightness, float comments) {
    placeTexture->SetColor({brightness, brightness, brightness, 1});
    for (Ref<Label> label : {placeComment, positiveComment, negativeComment}) label->SetAlpha(comments);
}

void Spectrum_Create::OnPass() {
    if (!m_place.IsRunning()) m_place = Pass();
}

Routine Spectrum_Create::Pass() {
    constexpr float DURATION = 0.5f;
    for (double start = Time::RealSinceStart(); Since(start) < DURATION; co_await NextFrame())
        SetPlace(1 - Since(start) / DURATION, 1 - Since(start) / DURATION);
    // Swapped while it is dark. After the last place comes the first: with 4 places, 3 leads to 0.
    placeTextureIndex = (placeTextureIndex + 1) % placeTextures.size();
    ShowPlace();
    for (double start = Time::RealSinceStart(); Since(start) < DURATION; co_await NextFrame())
        SetPlace(Since(start) / DURATION, Since(start) / DURATION);
    // The loop ends before it reaches full brightness.
    SetPlace(1, 1);
}

// ---- A cat

void Spectrum_Create::OnApproach() {
    if (m_place.IsRunning()) return;
    // Kept until OnCreateCat stores it with the name.
    catType = Chance::Int(0, Define::CAT_TYPES);
    ShowFrame(*adoptCatSprite, Define::frontSprites[size_t(catType)][0]);
    adoptPanel->SetAlpha(1);
    m_place = GrowCat();
    // TurnGlow has no end of its own, so an earlier one must be stopped first.
    m_glow.Stop();
    m_glow = TurnGlow();
}

Routine Spectrum_Create::GrowCat() {
    constexpr float DURATION = 0.5f;
    for (double start = Time::RealSinceStart(); Since(start) < DURATION; co_await NextFrame())
        adoptBaseTransform->SetLocalScale(glm::vec3(Since(start) / DURATION));
    adoptBaseTransform->SetLocalScale(glm::vec3(1));
}

Routine Spectrum_Create::TurnGlow() {
    // A full turn takes 5 seconds.
    for (double start = Time::RealSinceStart();; co_await NextFrame())
        adoptGlowTransform->SetLocalEuler({0, 0, 72 * Since(start)});
}

// ---- Its name

void Spectrum_Create::OnNamingCheck() {
    std::string name = nameInput->Value();
    if (name.size() <= NAME_LENGTH_LIMIT) return;
    // Goes letter by letter, as a cut at 24 bytes could split one. A Hangul syllable takes 3 bytes
    // in UTF-8, so the ninth would make 27 and is dropped with all that follows.
    std::u32string letters = Text::ToUtf32(name);
    for (name.clear(); char32_t letter : letters) {
        std::string longer = name;
        Text::Append(longer, letter);
        if (longer.size() > NAME_LENGTH_LIMIT) break;
        name = std::move(longer);
    }
    nameInput->SetValue(name);
}

// The first problem found is the one told. Case makes no difference between names, so "Nabi" is
// refused beside "nabi".
std::string Spectrum_Create::ProblemWith(const std::string& name) const {
    if (name.size() > NAME_LENGTH_LIMIT) return "한글 8자, 영어 16자 이내로 작성해주세요.";
    if (Text::Trim(name).empty()) return "이름을 입력해주세요.";
    if (CatLimited()) return "입양 가능한 고양이 수를\n초과했습니다.";
    for (int i = 1; i <= Store::GetCatCount(); ++i)
        if (Culture::ToLower(Store::GetCatName(i)) == Culture::ToLower(name)) return "이미 존재하는 이름입니다.";
    return "";
}

void Spectrum_Create::OnCreateCat() {
    if (m_place.IsRunning()) return;
    std::string name = nameInput->Value();
    if (std::string problem = ProblemWith(name); !problem.empty()) return MessagePopup(problem);
    nameInput->SetValue("");
    // This selects the new cat too, which is how Greet knows whose card to show.
    Store::AddCat(catType, name);
    // Without a network manager the adoption goes on with the store alone.
    if (NetworkManager::Inst()) NetworkManager::Inst()->ReqRedizUridePunchChangeLevel(name, catType, 1);
    m_glow.Stop();
    m_place = Greet(name);
}

// Takes the name by value, as the caller's string is gone by the time this resumes after a wait.
// GetLastWordType must give 0 to 2, the places in CALLS.
Routine Spectrum_Create::Greet(std::string name) {
    constexpr const char* CALLS[] = {"!!", "아!!", "야!!"};
    appearPanel->SetAlpha(1);
    appearLabel->SetText(fmt::format("\"{}\"{}", name, CALLS[CustomFunction::GetLastWordType(name)]));
    appearLabel->SetAlpha(0);
    co_await NextFrame();

    adoptPanel->SetAlpha(0);
    ShowCats(Define::selectedCatIndex);
    musicPlayer->SetTitle();
    co_await ShowInPassing(appearLabel);
    appearPanel->SetAlpha(0);
    // The first cat of all leads back to the title; later ones leave the player in the list.
    if (Store::GetRegist()) co_return;
    Store::SetRegist();
    OnBack();
}

// ---- The list of cats

void Spectrum_Create::ShowCats(int shown) {
    catInfo->SetCatInfo(CatCard::Of(shown));
    catList->SetCatList(shown);
    catInfo->ActiveCatInfo();
    catList->ActiveCatList();
    placeBase->SetActive(false);
    SetTitleHidden(true);
    mainPanel->SetAlpha(1);
}

void Spectrum_Create::OnCatList() {
    // With no living cat the selection can be 0, while cats count from 1; the first one is shown
    // then.
    Store::GetCatCount() == 0 ? AdoptCat() : ShowCats(std::max(Define::selectedCatIndex, 1));
}

// The result tells the caller whether the step back was used up here. While m_place runs it is
// used up without effect, and an open question is cancelled before the screen itself closes.
bool Spectrum_Create::GoBack() {
    if (mainPanel->Alpha() == 0) return false;
    if (m_place.IsRunning()) return true;  // a cat shows up, or is greeted
    Ref<Spectrum_CatCommentPopup> question = PartOfScreen<Spectrum_CatCommentPopup>(*this);
    question->IsOpen() ? question->OnCancel() : OnBack();
    return true;
}

void Spectrum_Create::OnBack() {
    musicPlayer->SetTitle();
    mainPanel->SetAlpha(0);
    adoptPanel->SetAlpha(0);
    catInfo->InactiveCatInfo();
    catList->InactiveCatList();
    SetTitleHidden(false);
}
