#pragma once
#include "platform/scene/singleton.h"

// Keeps the display language that the player has chosen. The texts don't depend on it.
class LanguageManager : public Singleton<LanguageManager> {
    COMPONENT(LanguageManager)
public:
    struct Entry {
        int code;  // the platform's, which is stored
        const char* deviceLanguage;
        const char* name;
    };
    static constexpr const char* strLanguagePopupName = "LanguagePopup";
    static constexpr const char* systemLanguage = "SystemLanguage";
    static constexpr Entry DicLanguages[] = {{10, "en", "English"}, {39, "vi", "Tiếng Việt"}, {36, "th", "ภาษาไทย"}};
    static constexpr Entry ENGLISH = DicLanguages[0];

    void OnStart() override;

    bool IsSelectedLanguage() const;
    int CurrentLanguage() const;
    void CurrentLanguage(int code);
    void SetCurrentLanguage(std::string_view strlanguage);  // English, unless the text names another
    void TakeNamedLanguage(std::string_view text);          // the last one that it names, if any
    std::string GetCurrentLanguage();

    void ActiveSelectPopup();
    void DisableSelectPopup();

private:
    Ref<SceneObject> m_popupTemplate;  // with one, the layout has brought the popup
    Ref<SceneObject> objLanguagePopup;
};

// A filter for typed text, which no language needs.
class LanguageInput : public Singleton<LanguageInput> {
    COMPONENT(LanguageInput)
public:
    void LoadCharInput() {}
    std::string CharFiter(const std::string& text) const { return text; }

    bool isOK = false;
};
