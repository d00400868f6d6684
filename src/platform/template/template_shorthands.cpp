// What an object's description may say in place of spelling its components out.

#include "platform/scene/numbers.h"
#include "platform/template/style_sheet.h"
#include "platform/template/template_reader.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/pin.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"

namespace {

// An icon written without a slash gets this in front: "star" becomes "icons/star", which is the
// sprite star in the atlas icons.
constexpr const char* ICON_ATLAS = "icons/";
constexpr float GAP_AFTER_ICON = 8;

// An empty list means that the key names no side; AddShorthands and FillShorthand both test for
// that before they touch a Pin.
std::vector<Pin::Side> SidesNamed(std::string_view key) {
    if (key == "left") return {Pin::Left};
    if (key == "right") return {Pin::Right};
    if (key == "top") return {Pin::Top};
    if (key == "bottom") return {Pin::Bottom};
    if (key == "fill") return {Pin::Left, Pin::Right, Pin::Top, Pin::Bottom};
    return {};
}

// The name is tried as written and then with the prefix, so "onClick" also finds a field
// registered as m_onClick.
const FieldInfo* FieldNamed(const Component& component, const std::string& name) {
    const FieldInfo* field = component.Class().FindField(name);
    return field ? field : component.Class().FindField("m_" + name);
}

// The first component in the object's order that has the field wins; a later one with a field of
// the same name can't be reached by a shorthand.
Ref<Component> OwnerOfField(const SceneObject& object, const std::string& name) {
    for (Ref<Component> component : object.Components())
        if (FieldNamed(*component, name)) return component;
    return nullptr;
}

// A part shows its text in a child.
SceneObject& TextHolder(SceneObject& object) {
    // An object with a label of its own goes before its children, and "Text" before "Title". When
    // nothing fits, the object itself is returned, so callers always have something to search.
    if (object.Get<Label>()) return object;
    for (const char* name : {"Text", "Title"})
        if (Ref<SceneObject> child = object.FindChild(name)) return *child;
    return object;
}

// The text of a button or row begins behind its icon.
void MakeRoomForIcon(SceneObject& object, const Sprite& icon) {
    Ref<Pin> iconPin = icon.Object().Get<Pin>(), textPin = TextHolder(object).Get<Pin>();
    // Without a left distance on both pins there is nothing to compare, and the text stays where
    // it is.
    if (!iconPin || !textPin || !iconPin->Distance(Pin::Left) || !textPin->Distance(Pin::Left)) return;
    // An icon 12 from the left and 32 wide gives 12 + 32 + 8 = 52: a text at 20 moves to 52, one
    // at 60 stays.
    float behind = *iconPin->Distance(Pin::Left) + float(icon.Width()) + GAP_AFTER_ICON;
    textPin->SetDistance(Pin::Left, std::max(*textPin->Distance(Pin::Left), behind));
}

}  // namespace

// Applies the styles in the order written, each through Describe as if its node stood at this
// object. An unknown name is a fault, but the names after it are still applied.
void TemplateReader::AddStyles(SceneObject& object, const JsonNode& names) {
    if (!Expect(names, JsonNode::Kind::Text, "names of styles")) return;
    for (std::string_view rest = names.text; !rest.empty();) {
        std::string_view name = rest.substr(0, rest.find(' '));
        // The last name has no space behind it, so the step is cut to what is left: "big red"
        // loses 4 characters, then 3. Two spaces in a row give an empty name, which is looked up
        // like the others.
        rest.remove_prefix(std::min(name.size() + 1, rest.size()));
        if (const JsonNode* style = StyleSheet::FindStyle(name))
            Describe(object, *style, false);
        else
            Fault(names.place, "there is no style {}", name);
    }
}

// Adds the components that the shorthands of a node rely on and queues the values for later.
// FillShorthand takes the Sprite and the Pin without checking for null, so what is added here must
// match what it handles.
void TemplateReader::AddShorthands(SceneObject& object, const JsonNode& node) {
    // A new picture takes its own size, before anything says another.
    if (const JsonNode* sprite = node.Find("sprite"); sprite && !object.Get<Sprite>())
        object.Add<Sprite>().SetSize(0, 0);
    // SetSize later needs a Widget or a Panel; an object that already has an area keeps it.
    if (node.Find("size") && !object.Get<UiArea>()) object.Add<Widget>();
    // A part whose component already takes onClick gets its handlers there; only an object without
    // one is made into a button.
    if (node.Find("onClick") && !OwnerOfField(object, "onClick")) {
        object.GetOrAdd<TouchBox>();
        object.GetOrAdd<Widget>().SetResizesTouchBox(true);
        object.Add<Button>();
    }
    for (const JsonNode& item : node.items) {
        if (!SidesNamed(item.name).empty()) object.GetOrAdd<Pin>();
        // The queue keeps the address of the item, so the nodes must stay alive and unmoved until
        // the fillings are done.
        if (IsShorthand(item.name)) m_fillings.push_back({&object, nullptr, &item});
    }
    // What stretches needs something that has a size.
    bool stretches =
        node.Find("fill") || (node.Find("left") && node.Find("right")) || (node.Find("top") && node.Find("bottom"));
    // This comes last because the sprite, the size or the button may have brought an area by now;
    // asked earlier, the object could end up with two.
    if (stretches && !object.Get<UiArea>()) object.Add<Widget>();
}

// Whatever isn't listed counts as a shorthand, so a misspelt key reaches FillShorthand and is
// reported there. A new key that is handled elsewhere must be added to the list, or it is taken
// for a field.
bool TemplateReader::IsShorthand(std::string_view key) {
    static constexpr std::string_view OTHERS[] = {"name",   "position",   "rotation", "scale",  "tag",
                                                  "active", "components", "children", "change", "layer",
                                                  "style",  "template",   "repeat",   "step"};
    return std::ranges::find(OTHERS, key) == std::end(OTHERS);
}

// Sets the value of one shorthand. The names with a meaning of their own are tried first, then the
// sides; what remains must be a field of some component.
void TemplateReader::FillShorthand(SceneObject& object, const JsonNode& item) {
    if (item.name == "size") return SetSize(object, item);
    if (item.name == "sprite") return SetSprite(*object.Get<Sprite>(), item, "");
    if (item.name == "icon") return SetIcon(object, item);
    if (std::vector<Pin::Side> sides = SidesNamed(item.name); !sides.empty()) {
        // A null takes back a distance that was set before, while a number pins the side; "fill"
        // does the same to all four.
        bool isFree = item.kind == JsonNode::Kind::Null;
        if (!isFree && !item.IsNumber()) return void(Expect(item, JsonNode::Kind::Number, "a number or null"));
        for (Pin::Side side : sides)
            object.Get<Pin>()->SetDistance(side, isFree ? std::nullopt : std::optional(float(item.ToNumber())));
        return;
    }
    // Only "text" may land in a child; other keys are looked for on the object itself.
    Ref<Component> owner = OwnerOfField(item.name == "text" ? TextHolder(object) : object, item.name);
    // The field may belong to the class that the program lacks, so this isn't counted as a fault.
    if (!owner && object.Get<UnknownComponent>()) return;
    if (!owner) return Fault(item.namePlace, "an object has no \"{}\"", item.name);
    const FieldInfo& field = *FieldNamed(*owner, item.name);
    // Set is given just a type and an address, so the component being filled is noted here.
    m_filled = owner.Get();
    // The offset counts bytes from the start of the component, hence the cast to char.
    Set(field.type(), reinterpret_cast<char*>(m_filled) + field.offset, item);
}

void TemplateReader::SetSize(SceneObject& object, const JsonNode& node) {
    glm::vec2 size;
    // The two floats of the vector are filled as one span. On failure they hold no values, so
    // nothing may be read from them.
    if (!SetNumbers({&size.x, 2}, 2, node)) return;
    if (Ref<Widget> widget = object.Get<Widget>()) return widget->SetSize(ToInt(size.x), ToInt(size.y));
    Panel& panel = *object.Get<Panel>();
    // A panel has its size in its clip: the centre or corner in the first two numbers is kept and
    // only the size replaced.
    panel.SetBaseClip({panel.BaseClip().x, panel.BaseClip().y, size});
}

// Sets atlas and picture together. A malformed name is a fault; a missing atlas or picture is only
// a gap and leaves the sprite as it was.
void TemplateReader::SetSprite(Sprite& sprite, const JsonNode& node, const std::string& usualAtlas) {
    if (!Expect(node, JsonNode::Kind::Text, "atlas/sprite")) return;
    std::string name = node.text.find('/') == node.text.npos ? usualAtlas + node.text : node.text;
    // The last slash divides the name: "ui/shop/coin" is the sprite coin in the atlas ui/shop.
    size_t slash = name.rfind('/');
    if (slash == name.npos) return Fault(node.place, "a sprite is named as atlas/sprite");
    std::shared_ptr<Atlas> atlas;
    try {
        atlas = LoadAsset<Atlas>(name.substr(0, slash));
    } catch (const std::exception& error) {
        return m_gaps.push_back({node.place, error.what()});
    }
    name.erase(0, slash + 1);
    const SpriteData* data = atlas->Find(name);
    // A name that ends in a slash passes: it sets the atlas and leaves the picture open.
    if (!data && !name.empty()) return m_gaps.push_back({node.place, fmt::format("there is no sprite {}", node.text)});
    sprite.SetAtlas(atlas);
    sprite.SetSpriteName(name);
    if (!data) return;
    // Only the plain type gives way to slicing; a type chosen otherwise is kept.
    if (sprite.GetType() == Sprite::Type::Simple && data->HasBorder()) sprite.SetType(Sprite::Type::Sliced);
    // AddShorthands leaves a new sprite at 0 by 0, which means here that no size was given yet. A
    // "size" handled earlier is thus kept, and one handled later overrides this.
    if (sprite.Width() == 0 && sprite.Height() == 0) sprite.SetSize(data->width, data->height);
}

void TemplateReader::SetIcon(SceneObject& object, const JsonNode& node) {
    Ref<SceneObject> child = object.FindChild("Icon");
    Ref<Sprite> icon = child ? child->Get<Sprite>() : nullptr;
    if (!icon) return Fault(node.namePlace, "only a part with a sprite called Icon takes an icon");
    // The part may keep its icon hidden until one is named.
    child->SetActive(true);
    SetSprite(*icon, node, ICON_ATLAS);
    // Only the plain icons are meant to be tinted.
    if (node.text.find('/') != node.text.npos) icon->SetColor({1, 1, 1, 1});
    // This has to follow SetSprite, which may have given the icon its width.
    MakeRoomForIcon(object, *icon);
}

// A button shows its other pictures only when it is held or switched off, where a slip would be found late.
void TemplateReader::FindMissingSprites(const Filling& filling) {
    static const std::set<std::string_view> KEYS = {"spriteName", "normalSprite", "hoverSprite", "pressedSprite",
                                                    "disabledSprite"};
    Ref<Button> button = filling.object->Get<Button>();
    Ref<Sprite> own = filling.object->Get<Sprite>();
    // The button's pictures are looked up in the atlas of its target, which may be another object,
    // and spriteName in that of the object's own sprite. Both are read as they stand, so the
    // fields must have been filled before.
    Ref<Widget> target = button ? button->Target() : nullptr;
    // A filling without a component is a single shorthand, treated as a list of one.
    for (const JsonNode& item :
         filling.component ? std::span<const JsonNode>(filling.node->items) : std::span(filling.node, 1)) {
        std::string_view key = std::string_view(item.name).substr(item.name.starts_with("m_") ? 2 : 0);
        if (item.text.empty() || !KEYS.contains(key)) continue;
        const Sprite* sprite = key == "spriteName" ? own.Get() : dynamic_cast<Sprite*>(target.Get());
        if (sprite && sprite->GetAtlas() && !sprite->GetAtlas()->Find(item.text))
            m_gaps.push_back({item.place, fmt::format("there is no sprite {}", item.text)});
    }
}
