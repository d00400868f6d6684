/*
 * Builds one template, or a sheet of an atlas's sprites, in an off-screen window and saves it as
 * PNG. main first draws the source pictures into folders, from which DrawnContent then serves
 * textures and atlases. Show sets up the platform, decides between atlas and template, and fills
 * the scene through AddSprites or AddScreen. Shoot lets the scene settle and reads the window,
 * once for a sheet and in three shapes for a template. Whatever goes wrong is thrown up to main,
 * which prints it and returns 1.
 */
#include <filesystem>

#include "drawing/draw_folder.h"
#include "platform/device/files.h"
#include "platform/program/program.h"
#include "platform/render/camera.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/time.h"
#include "platform/template/style_sheet.h"
#include "platform/template/template_reader.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"

// Saves a picture of one template or atlas; ./show tells how it is called. It is made of the platform alone, so it
// works while the game's code is half written.

namespace {

namespace fs = std::filesystem;

// Relative paths, so the tool has to be started in the project's root folder.
constexpr const char *TEMPLATES = "content/templates", *DRAWN = "run/show/drawn";

// The content's pictures, which the client would find in a screen's bundle.
class DrawnContent : public AssetSource {
public:
    // Registers itself as the current source, so only one may live at a time, and it has to exist
    // before the first asset is loaded.
    DrawnContent() { s_current = this; }
    ~DrawnContent() { s_current = nullptr; }

    // A texture is looked up under its bare name, an atlas with .json behind it. Other kinds and
    // absent files give null.
    std::shared_ptr<void> FindAsset(const void* key, std::string_view name) override {
        std::string path = fmt::format("{}/{}", DRAWN, name);
        if (key == AssetKey<Texture>() && Files::Exists(path))
            return std::make_shared<Texture>(Image::Load(path), path);
        if (key != AssetKey<Atlas>() || !Files::Exists(path + ".json")) return nullptr;
        // Atlases are kept, so that all who ask for one share it.
        std::shared_ptr<Atlas>& atlas = m_atlases[path];
        if (!atlas) atlas = Atlas::Load(path + ".json");
        return atlas;
    }

private:
    std::map<std::string, std::shared_ptr<Atlas>> m_atlases;
};

// By the end of its path: "SHOP", "Popup/Popup_Ok".
std::optional<std::string> FindTemplate(const std::string& name) {
    // The content's folder is searched first and wins over the builtin one. The slash before the
    // name makes it match whole parts: "SHOP" doesn't find "WORKSHOP". The result is relative to
    // the folder and has no extension, as "Popup/Popup_Ok".
    for (std::string folder : {TEMPLATES, "builtin"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            if (std::string path = entry.path(); path.ends_with("/" + name + ".json"))
                return entry.path().lexically_relative(folder).replace_extension();
    return std::nullopt;
}

SceneObject& MakeRoot() {
    Root& root = Root::Create("UI Root", "LowerUI", 10);
    TextureWidget& wall = Scene::Create("Wall", &root.Object()).Add<TextureWidget>();
    wall.SetTexture(LoadAsset<Texture>("BGTexture/default_background"));
    wall.SetSize(1280, 720);
    wall.SetAnchor(&root.Object());
    // Far below the depth of ordinary widgets, so that the wall stays behind them.
    wall.SetDepth(-1000);
    return root.Object();
}

// Lists a parent before its children, with paths that begin below the given object and leave out
// its own name.
std::vector<std::string> PathsBelow(const SceneObject& object) {
    std::vector<std::string> paths;
    for (Ref<SceneObject> child : object.Children()) {
        paths.push_back(child->Name());
        for (const std::string& path : PathsBelow(*child)) paths.push_back(child->Name() + "/" + path);
    }
    return paths;
}

// The longest piece that both have, in any case.
int Likeness(std::string_view one, std::string_view other) {
    // The cast is needed because tolower is undefined for negative values, which a plain char can
    // have.
    auto isSame = [](char a, char b) { return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b)); };
    int longest = 0;
    // Tries every pair of starting places and counts how far both run alike: "ListBox" and
    // "wishlist" share "list", which gives 4.
    for (size_t i = 0; i < one.size(); ++i)
        for (size_t j = 0; j < other.size(); ++j) {
            auto [end, ignored] = std::mismatch(one.begin() + i, one.end(), other.begin() + j, other.end(), isSame);
            longest = std::max(longest, int(end - one.begin() - i));
        }
    return longest;
}

// By its path, or by the end of that.
SceneObject& FindObject(const SceneObject& screen, const std::string& name) {
    constexpr size_t MOST_TOLD = 5;
    if (Ref<SceneObject> object = screen.FindChild(name)) return *object;
    // If the exact path fails, the end of a path will do, as long as just one object has it.
    // Several are listed in the error instead of picking one.
    std::vector<std::string> paths = PathsBelow(screen), same;
    std::ranges::copy_if(paths, std::back_inserter(same), [&](auto& path) { return path.ends_with("/" + name); });
    if (same.size() == 1) return *screen.FindChild(same[0]);
    if (!same.empty()) throw Error(fmt::format("several objects are called {}:\n  {}", name, fmt::join(same, "\n  ")));
    // Only the last part of a path is compared. Without a slash rfind gives npos, and adding 1
    // wraps it to 0, so the whole path is taken. Equals keep the order of the tree.
    std::ranges::stable_sort(paths, std::greater(), [&](auto& path) {
        return Likeness(name, std::string_view(path).substr(path.rfind('/') + 1));
    });
    paths.resize(std::min(paths.size(), MOST_TOLD));
    throw Error(fmt::format("nothing is called {}. Perhaps it is one of these:\n  {}", name, fmt::join(paths, "\n  ")));
}

// "+Window/Empty" switches an object on, "-List" off.
void Switch(SceneObject& screen, const std::string& word) {
    // An empty word is refused here too, since its first character reads as the closing zero.
    if (word[0] != '+' && word[0] != '-') throw Error(fmt::format("{} begins with neither + nor -", word));
    FindObject(screen, word.substr(1)).SetActive(word[0] == '+');
}

void AddScreen(SceneObject& root, const std::string& name, std::span<char*> switches) {
    const SceneObject* definition = Templates::Get(name);
    if (!definition) throw Error(name + " can't be shown");
    // A template with a Root of its own is created without a parent; any other goes below the
    // tool's root.
    bool hasOwnCamera(definition->Get<Root>());
    Ref<SceneObject> screen = Templates::Create(name, hasOwnCamera ? nullptr : Ref<SceneObject>(root));
    // Words are applied in the order given, so a later one can undo an earlier one.
    for (const char* word : switches) Switch(*screen, word);
    // Where the game would load a picture.
    for (Ref<TextureWidget> widget : screen->GetAllInChildren<TextureWidget>(true))
        if (!widget->MainTexture())
            widget->SetTexture(std::make_shared<Texture>(Image(2, 2, StyleSheet::GetColor("sky/35")), "blank"));
}

// Every sprite over its name, in rows. Gives the height that they take.
int AddSprites(SceneObject& root, const std::shared_ptr<Atlas>& atlas) {
    constexpr int WIDTH = 1280, GAP = 10, NAME_HEIGHT = 18;
    SceneObject& sheet = Scene::Create("Sheet", &root);
    glm::ivec2 corner(GAP);
    int bottom = 0;
    for (const SpriteData& data : atlas->Sprites()) {
        // A long name widens the column, at about 7 pixels a letter: ten letters take 70 even over
        // a sprite of 32.
        int width = std::max(data.width, 7 * int(data.name.size()));
        // A new row starts below the deepest sprite and name so far, not just below the last one.
        if (corner.x + width > WIDTH) corner = {GAP, bottom + GAP};
        Sprite& sprite = Scene::Create(data.name, &sheet).Add<Sprite>();
        sprite.SetAtlas(atlas);
        sprite.SetSpriteName(data.name);
        sprite.SetSize(data.width, data.height);
        // The corner counts downwards from the top left, while the scene counts upwards and places
        // a sprite by its middle.
        sprite.Object().SetLocalPosition({corner.x + width / 2, -corner.y - data.height / 2, 0});
        Label& label = Scene::Create("Name", &sprite.Object()).Add<Label>();
        label.SetText(data.name);
        label.SetFontSize(13);
        label.SetOverflow(Label::Overflow::ResizeFreely);
        label.Object().SetLocalPosition({0, -(data.height + NAME_HEIGHT) / 2, 0});
        corner.x += width + GAP;
        bottom = std::max(bottom, corner.y + data.height + NAME_HEIGHT);
    }
    // Moves the sheet by half its size, so that its middle lies on the root's.
    sheet.SetLocalPosition({-WIDTH / 2, bottom / 2, 0});
    return bottom + 2 * GAP;
}

// Each size gets its own 20 frames, since the layout has to follow the window. Only then are the
// cameras rendered, for the one picture that is read.
Image Shoot(Window& window, Program& program, int width, int height) {
    window.Resize(width, height);
    for (int frame = 0; frame < 20; ++frame) program.Frame();  // layouts and fades come to rest
    Camera::RenderAll();
    return window.Read();
}

void Save(const Image& picture, const std::string& name) {
    picture.SavePng("run/show/" + name + ".png");
    fmt::print("run/show/{}.png\n", name);
}

void Show(const std::string& name, std::span<char*> switches) {
    Window window({.isOffScreen = true});
    Time::UseManualClock(0);
    // Declared before the program, so it is destroyed after it and can still serve assets until
    // then.
    DrawnContent content;
    Program program(window);
    Engine::SetDrawing(false);
    TemplateReader::s_isSketching = true;
    Templates::AddFolder(Files::BuiltinFolder());
    Templates::AddFolder(TEMPLATES);
    Layers::Number({"Default", "BG", "Ignore Raycast", "NameTag", "Item", "UI"});  // as cameras in templates count them

    SceneObject& root = MakeRoot();
    std::string file = fs::path(name).filename();
    // Decided by the source file, and an atlas wins over a template of the same name.
    bool isAtlas = Files::Exists("builtin/pictures/" + name + ".sprites") ||
                   Files::Exists("content/pictures/" + name + ".sprites");
    std::optional<std::string> path = isAtlas ? std::nullopt : FindTemplate(name);
    if (!path && !isAtlas) throw Error(fmt::format("there is no template or atlas {}", name));
    int sheetHeight = 0;
    if (path) {
        AddScreen(root, *path, switches);
        Templates::Create("Prefab/Blank", &root);
    } else {
        sheetHeight = AddSprites(root, LoadAsset<Atlas>(name));
    }
    // Comes after everything has been added, as it reaches only objects that are already below the
    // root.
    root.SetLayerDeep(root.Layer());
    if (!path) return Save(Shoot(window, program, 1280, sheetHeight), file);
    Save(Shoot(window, program, 1280, 720), file);
    // 1280 by 576 is 20:9. The same scene is used again, only the window changes.
    Save(Shoot(window, program, 1280, 576), file + ".20x9");
    Save(Shoot(window, program, 1024, 768), file + ".4x3");
}

}  // namespace

int main(int count, char** values) {
    if (count < 2) {
        fmt::print(stderr, "usage: ./show TEMPLATE [+PATH | -PATH]...\n       ./show ATLAS\n");
        return 2;
    }
    try {
        Files::CreateFolder("run/show");
        // The pictures must be drawn before Show, which reads the results.
        DrawFolder("builtin/pictures", "builtin/drawn");
        DrawFolder("content/pictures", DRAWN);
        Show(values[1], {values + 2, values + count});
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
