/*
 * Turns a family, an SVG with formulas in its text and attributes, into plain SVG and hands that
 * to SvgLibrary to render. Families finds the text and makes a new Composer for each picture.
 * Compose works out the values, then CopyChildren and CopyElement walk the tree and append a
 * filled copy to the output. The elements draw, emoji, icon and lettering are replaced by standard
 * SVG on the way, and draw leads back into Compose with a scope of its own. Errors gain the name
 * of a family at each level they pass, so a message reads from the outer family to the inner one.
 */
#include "drawing/families.h"

#include <pugixml.hpp>
#include <sstream>

#include "drawing/svg_library.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/scene/entity.h"
#include "platform/template/style_sheet.h"

namespace {

constexpr int MOST_NESTED = 8;

bool IsAmong(std::string_view word, std::initializer_list<std::string_view> words) {
    return std::ranges::find(words, word) != words.end();
}

// Turns a family and its values into plain SVG.
class Composer {
public:
    explicit Composer(const Families& families) : m_families(families) {}

    // Fills `svg`, an empty element.
    void Compose(pugi::xml_node svg, const std::string& text, glm::vec2 size, const PictureValues& given) {
        // The parser reports a byte offset; counting the line breaks before it gives the line,
        // from 1.
        pugi::xml_document family;
        if (pugi::xml_parse_result result = family.load_string(text.c_str()); !result)
            throw Error(fmt::format("line {}: {}", 1 + std::count(text.begin(), text.begin() + result.offset, '\n'),
                                    result.description()));
        pugi::xml_node root = family.document_element();
        // Each call gets a new prefix, f1_, f2_ and so on, so the ids of nested or repeated
        // families can't clash in the one document they end up in.
        Scope scope{ValuesOf(root.child("values"), size, given), fmt::format("f{}_", ++m_composed)};
        svg.append_attribute("width") = size.x;
        svg.append_attribute("height") = size.y;
        CopyAttributes(root, svg, scope, {"xmlns", "width", "height"});
        CopyChildren(root, svg, scope);
    }

private:
    struct Scope {
        PictureValues values;
        std::string idPrefix;  // one family may be drawn twice in a picture
    };

    // A value that the family doesn't declare is a slip of the pen, and would go unnoticed.
    static PictureValues ValuesOf(pugi::xml_node declared, glm::vec2 size, const PictureValues& given) {
        // Without a values element `declared` is null and has no attributes, so any given value is
        // an error.
        for (const auto& [name, value] : given)
            if (!declared.attribute(name.c_str())) throw Error(fmt::format("it takes no value {}", name));
        PictureValues values = given;
        // The size is set after the given values and before the defaults: it wins over both, and
        // defaults may use it.
        values["w"] = fmt::format("{:g}", size.x);
        values["h"] = fmt::format("{:g}", size.y);
        // Defaults are filled in the order they are written, so one may use those before it. At
        // width 128, size="${w/2}" half="${size/2}" gives 64 and then 32. A default whose value
        // was given is never reckoned.
        for (pugi::xml_attribute value : declared.attributes())
            if (!values.contains(value.name())) values.emplace(value.name(), FillFormulas(value.value(), values));
        return values;
    }

    void CopyChildren(pugi::xml_node from, pugi::xml_node to, const Scope& scope) {
        for (pugi::xml_node child : from.children()) {
            if (child.type() != pugi::node_element) {
                to.append_child(pugi::node_pcdata).set_value(FillFormulas(child.value(), scope.values).c_str());
            } else if (child.attribute("repeat")) {
                // The copy keeps `i` local: an inner repeat hides the outer `i` only for its own
                // children. The count is read once, before the first round, and zero or less draws
                // nothing.
                Scope round = scope;
                for (int i = 0, count = int(NumberOf(child, "repeat", scope)); i < count; ++i) {
                    round.values["i"] = std::to_string(i);
                    CopyElement(child, to, round);
                }
            } else {
                CopyElement(child, to, scope);
            }
        }
    }

    void CopyElement(pugi::xml_node from, pugi::xml_node parent, const Scope& scope) {
        std::string_view name = from.name();
        if (name == "values") return;
        // This is tested in each round of a repeat, so it may use `i`: with repeat="4" and
        // if="${mod(i, 2)}", rounds 1 and 3 are drawn. An element without the attribute is drawn.
        if (from.attribute("if") && IsAmong(TextOf(from, "if", scope), {"", "0"})) return;
        if (name == "draw") return AddFamily(from, parent.append_child("svg"), scope);
        if (name == "emoji") return AddEmoji(from, parent.append_child("image"), scope);
        if (name == "icon" || name == "lettering") return AddOutlines(from, parent.append_child("path"), scope);
        pugi::xml_node copy = parent.append_child(from.name());
        CopyAttributes(from, copy, scope, {});
        CopyChildren(from, copy, scope);
    }

    void AddFamily(pugi::xml_node from, pugi::xml_node svg, const Scope& scope) {
        // The name is taken as written, with no formulas filled in. Families::Sources counts on
        // this, as it looks for the names in the raw text.
        std::string family = from.attribute("family").value();
        if (++m_depth > MOST_NESTED) throw Error(fmt::format("{} draws itself", family));
        // The inner family sees nothing of the outer one's values but what is passed here.
        // Attributes that aren't in the list become its values, so one it doesn't declare is an
        // error.
        PictureValues given;
        for (pugi::xml_attribute value : from.attributes())
            if (!IsAmong(value.name(), {"family", "x", "y", "width", "height", "if", "repeat"}))
                given[value.name()] = FillFormulas(value.value(), scope.values);
        svg.append_attribute("x") = NumberOf(from, "x", scope, "0");
        svg.append_attribute("y") = NumberOf(from, "y", scope, "0");
        // A nested svg clips to its own box by default, which would cut off strokes or shadows
        // that reach past it.
        svg.append_attribute("overflow") = "visible";
        glm::vec2 size(NumberOf(from, "width", scope, "${w}"), NumberOf(from, "height", scope, "${h}"));
        try {
            Compose(svg, m_families.Text(family), size, given);
        } catch (const Error& error) {
            throw Error(fmt::format("{}.svg: {}", family, error.what()));
        }
        // An error skips this step, which does no harm as it also ends the Composer, made for a
        // single picture.
        --m_depth;
    }

    static void AddEmoji(pugi::xml_node from, pugi::xml_node image, const Scope& scope) {
        float size = NumberOf(from, "size", scope);
        // Families give the centre, while an SVG image is placed by its corner: centre 64 and size
        // 96 give 16.
        glm::vec2 corner = CenterOf(from, scope) - size / 2;
        CopyAttributes(from, image, scope, {"x", "y", "size"});
        image.append_attribute("x") = corner.x;
        image.append_attribute("y") = corner.y;
        image.append_attribute("width") = size;
        image.append_attribute("height") = size;
        image.append_attribute("href") =
            SvgLibrary::EmojiAddress(FillFormulas(from.child_value(), scope.values)).c_str();
    }

    static void AddOutlines(pugi::xml_node from, pugi::xml_node path, const Scope& scope) {
        std::string text = FillFormulas(from.child_value(), scope.values);
        float size = NumberOf(from, "size", scope);
        glm::vec2 center = CenterOf(from, scope);
        CopyAttributes(from, path, scope, {"x", "y", "size", "width"});
        // Lettering may hold a backslash and an n, which become a line break here. Only lettering
        // reads `width`, but it is kept out of the path for both.
        std::string data = from.name() == std::string_view("icon")
                               ? SvgLibrary::IconPath(text, center, size)
                               : SvgLibrary::LetterPath(Text::Replace(text, "\\n", "\n"), center, size,
                                                        NumberOf(from, "width", scope, "${w}"));
        path.append_attribute("d") = data.c_str();
    }

    static void CopyAttributes(pugi::xml_node from, pugi::xml_node to, const Scope& scope,
                               std::initializer_list<std::string_view> except) {
        for (pugi::xml_attribute attribute : from.attributes()) {
            std::string_view name = attribute.name();
            if (IsAmong(name, except) || IsAmong(name, {"if", "repeat"})) continue;
            // References must get the same prefix as the ids they point to: url(#glow) becomes
            // url(#f2_glow), and an href of #glow becomes #f2_glow. Formulas are filled first, so
            // a reference that comes from a value is changed as well.
            std::string value =
                Text::Replace(FillFormulas(attribute.value(), scope.values), "url(#", "url(#" + scope.idPrefix);
            if (name == "id") value.insert(0, scope.idPrefix);
            if (name == "href" && value.starts_with('#')) value.insert(1, scope.idPrefix);
            if (IsAmong(name, {"fill", "stroke", "stop-color", "flood-color"})) value = Paint(value);
            to.append_attribute(attribute.name()) = value.c_str();
        }
    }

    // Colours go through the style sheet, so families can use its names, and come out in a form
    // that plain SVG knows: half transparent white is rgba(255,255,255,0.500). Gradients and
    // "none" pass through.
    static std::string Paint(const std::string& value) {
        if (value == "none" || value.starts_with("url(")) return value;
        Color color = StyleSheet::GetColor(value);
        return fmt::format("rgba({:.0f},{:.0f},{:.0f},{:.3f})", color.r * 255, color.g * 255, color.b * 255, color.a);
    }

    static std::string TextOf(pugi::xml_node node, const char* name, const Scope& scope, const char* usual = "") {
        return FillFormulas(node.attribute(name).as_string(usual), scope.values);
    }

    // `usual` is a formula too, filled in the caller's scope. Without it a missing attribute gives
    // an empty text and thus an error. The whole text must be a number: 12px is refused.
    static float NumberOf(pugi::xml_node node, const char* name, const Scope& scope, const char* usual = "") {
        std::string text = TextOf(node, name, scope, usual);
        char* end = nullptr;
        float number = std::strtof(text.c_str(), &end);
        if (text.empty() || *end) throw Error(fmt::format("<{}> wants a number as its {}", node.name(), name));
        return number;
    }

    static glm::vec2 CenterOf(pugi::xml_node node, const Scope& scope) {
        return {NumberOf(node, "x", scope, "${w/2}"), NumberOf(node, "y", scope, "${h/2}")};
    }

    const Families& m_families;
    int m_composed = 0, m_depth = 0;
};

}  // namespace

Families::Families(std::vector<std::string> folders) : m_folders(std::move(folders)) {
    // The shared folder comes last, so a family of the same name in an earlier folder takes its
    // place.
    m_folders.push_back(Files::BuiltinFolder() + "/pictures/families");
}

Image Families::Draw(const std::string& family, int width, int height, const PictureValues& values) const {
    // This stays outside the try, because its error already names the family.
    std::string text = Text(family);
    try {
        return DrawText(text, width, height, values);
    } catch (const Error& error) {
        throw Error(fmt::format("{}.svg: {}", family, error.what()));
    }
}

Image Families::DrawText(const std::string& svg, int width, int height, const PictureValues& values) const {
    pugi::xml_document plain;
    pugi::xml_node root = plain.append_child("svg");
    root.append_attribute("xmlns") = "http://www.w3.org/2000/svg";
    Composer(*this).Compose(root, svg, {width, height}, values);
    std::ostringstream text;
    // Raw format adds no indentation, which could show up as spaces in text elements.
    plain.save(text, "", pugi::format_raw);
    return SvgLibrary::Render(text.str(), width, height);
}

std::optional<std::string> Families::Find(const std::string& family) const {
    for (const std::string& folder : m_folders)
        if (std::string path = fmt::format("{}/{}.svg", folder, family); Files::Exists(path)) return Files::Read(path);
    return std::nullopt;
}

std::string Families::Text(const std::string& family) const {
    if (std::optional<std::string> text = Find(family)) return *text;
    throw Error(fmt::format("there is no family {}", family));
}

std::string Families::Sources(const std::string& family) const {
    // The leading space keeps font-family=" from matching.
    constexpr std::string_view MARK = " family=\"";
    std::string sources = Find(family).value_or("");
    std::set<std::string> seen = {family};
    // The text grows while it is searched, so families that are reached through others are found
    // as well. `seen` adds each one once and ends the loop when families draw each other. A name
    // that isn't found adds nothing here; drawing it is what throws.
    for (size_t at = sources.find(MARK); at != sources.npos; at = sources.find(MARK, at)) {
        at += MARK.size();
        std::string other = sources.substr(at, sources.find('"', at) - at);
        if (seen.insert(other).second) sources += Find(other).value_or("");
    }
    return sources + Files::ReadBuiltin("style.json").value_or("");
}
