/*
 * Draws SVG documents into images, and turns letters, icons and emoji into pieces that such a
 * document can hold. Letters and icons are laid out by SetText at one large size, and their
 * outlines are moved and scaled into path data; an emoji is drawn as a small picture and packed
 * into a data address. Fonts must be chosen before Pango or librsvg looks for one, so both SetText
 * and Render begin with ChooseFonts. Each call makes its own surfaces and layouts, and the choice
 * of fonts is made once for all threads.
 */
#include "drawing/svg_library.h"

#include <fontconfig/fontconfig.h>
#include <librsvg/rsvg.h>
#include <pango/pangocairo.h>

#include <mutex>

#include "platform/device/files.h"
#include "platform/scene/entity.h"

namespace {

// A unique_ptr that frees with the library's own function. The function is part of the type, so
// the pointer carries no deleter to set, and a null pointer is not freed.
template <class T, auto Free>
using Owned = std::unique_ptr<T, decltype([](T* object) { Free(object); })>;
using Surface = Owned<cairo_surface_t, cairo_surface_destroy>;
using Cairo = Owned<cairo_t, cairo_destroy>;

// Pango takes a list of families in order: a letter that the first lacks is looked for in the
// next.
constexpr const char *LETTERS = "Noto Sans,NanumGothic,Noto Sans Thai", *ICONS = "Material Icons",
                     *EMOJI = "Noto Color Emoji";
// Outlines are taken at this size and scaled, so that no hinting bends them.
constexpr float OUTLINE_SIZE = 200;
// The emoji font holds pictures of one size only.
constexpr float EMOJI_SIZE = 109;
// The side in pixels of the square that EmojiAddress draws on.
constexpr int EMOJI_PICTURE = 136;

// Only these, so that a picture doesn't depend on what else a machine has.
void ChooseFonts() {
    // If a font is missing, the exception leaves the flag unset, so the next call tries again
    // instead of going on without fonts.
    static std::once_flag once;
    std::call_once(once, [] {
        FcConfig* config = FcConfigCreate();
        std::string own = Files::BuiltinFolder() + "/fonts/", system = "/usr/share/fonts/truetype/";
        for (const std::string& file :
             {own + "NotoSans.ttf", own + "NanumGothic.ttf", own + "NotoSansThai.ttf",
              system + "material-design-icons-iconfont/MaterialIcons-Regular.ttf", system + "noto/NotoColorEmoji.ttf"})
            if (!FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.c_str())))
                throw Error(fmt::format("the font {} is missing: run tools/install", file));
        // Set only after all the fonts are in, and for the whole process: librsvg finds its fonts
        // through it too.
        FcConfigSetCurrent(config);
    });
}

// A text that is laid out, and a surface to draw it on.
struct SetText {
    SetText(const std::string& text, const char* font, float size, int pixels = 1)
        : surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels, pixels)), cairo(cairo_create(surface.get())) {
        ChooseFonts();
        layout.reset(pango_cairo_create_layout(cairo.get()));
        Owned<PangoFontDescription, pango_font_description_free> description(pango_font_description_new());
        pango_font_description_set_family(description.get(), font);
        // An absolute size counts in pixels, not in points, so the screen's resolution has no say
        // in it.
        pango_font_description_set_absolute_size(description.get(), size * PANGO_SCALE);
        pango_layout_set_font_description(layout.get(), description.get());
        pango_layout_set_alignment(layout.get(), PANGO_ALIGN_CENTER);
        // Letters are made fat by their stroke, and need room for it.
        Owned<PangoAttrList, pango_attr_list_unref> spacing(pango_attr_list_new());
        // At a size of 200 this puts 10 pixels between letters. Icons and emoji get none.
        if (font == std::string_view(LETTERS))
            pango_attr_list_insert(spacing.get(), pango_attr_letter_spacing_new(int(size * 0.05f) * PANGO_SCALE));
        pango_layout_set_attributes(layout.get(), spacing.get());
        pango_layout_set_text(layout.get(), text.c_str(), -1);
        if (pango_layout_get_unknown_glyphs_count(layout.get())) throw Error(fmt::format("no font has \"{}\"", text));
        // Measured last, since font, spacing and text all change it. `ink` is what is really
        // marked, `box` the room that the text takes up in its lines.
        pango_layout_get_pixel_extents(layout.get(), &ink, &box);
    }

    std::string Path(glm::vec2 middle, glm::vec2 center, float scale) const {
        // Cairo leaves out letters that lie far beyond a surface's edge; this one has none.
        Surface endless(cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr));
        Cairo pen(cairo_create(endless.get()));
        pango_cairo_layout_path(pen.get(), layout.get());
        Owned<cairo_path_t, cairo_path_destroy> path(cairo_copy_path(pen.get()));
        std::string data;
        // A piece's length counts its header too: 2 for a move or a line, 4 for a curve with its
        // three points, 1 for a close. Hence the points start at 1, and the type, from 0 to 3,
        // picks the SVG letter.
        for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
            data += "MLCZ"[path->data[i].header.type];
            for (int k = 1; k < path->data[i].header.length; ++k) {
                glm::vec2 point(path->data[i + k].point.x, path->data[i + k].point.y);
                point = center + (point - middle) * scale;
                data += fmt::format("{:.2f} {:.2f} ", point.x, point.y);
            }
        }
        return data;
    }

    // Members are made in this order, and the constructor draws on `surface` to make `cairo`, so
    // `surface` must stay first.
    Surface surface;
    Cairo cairo;
    Owned<PangoLayout, g_object_unref> layout;
    PangoRectangle ink, box;
};

// Cairo's rows run downward, and its colours are multiplied by their alpha.
Image ImageOf(cairo_surface_t* surface) {
    // Cairo may still hold back some drawing; the pixels can be read only after this.
    cairo_surface_flush(surface);
    Image image(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    for (int y = 0; y < image.height; ++y) {
        const uint8_t* from = cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
        uint8_t* to = image.At(0, image.height - 1 - y);
        for (int x = 0; x < image.width; ++x, from += 4, to += 4) {
            int alpha = to[3] = from[3];
            // Dividing by alpha undoes the multiplication, rounded to the nearest: 64 at alpha 128
            // becomes (64 * 255 + 64) / 128 = 128. Cairo's bytes lie as blue, green, red, hence 2
            // - c. Where alpha is 0 there is no colour to win back, and nothing to divide by.
            for (int c = 0; c < 3 && alpha; ++c)
                to[c] = uint8_t(std::min(255, (from[2 - c] * 255 + alpha / 2) / alpha));
        }
    }
    return image;
}

// Takes over the error, which is freed as the exception leaves. A null one gets a general message.
[[noreturn]] void Fail(GError* error) {
    Owned<GError, g_error_free> owned(error);
    throw Error(error ? error->message : "it can't be drawn");
}

}  // namespace

namespace SvgLibrary {

Image Render(const std::string& svg, int width, int height) {
    ChooseFonts();
    GError* error = nullptr;
    Owned<RsvgHandle, g_object_unref> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    if (!handle) Fail(error);
    Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height));
    Cairo cairo(cairo_create(surface.get()));
    RsvgRectangle viewport{0, 0, double(width), double(height)};
    if (!rsvg_handle_render_document(handle.get(), cairo.get(), &viewport, &error)) Fail(error);
    return ImageOf(surface.get());
}

// The scale is the smaller of what the size asks for and what the width allows. At size 40, ink
// 600 wide and at most 90 allowed, 40 / 200 = 0.2 gives way to 90 / 600 = 0.15. A text of mere
// spaces has no ink, so its width counts as 1.
std::string LetterPath(const std::string& text, glm::vec2 center, float size, float mostWidth) {
    SetText set(text, LETTERS, OUTLINE_SIZE);
    // Up and down it goes by the capitals, not by the ink: digits and signs of one row must share their line.
    constexpr float CAPITALS = 0.714f * OUTLINE_SIZE;
    // This is the first line's baseline. The middle lies halfway between the top of that line's
    // capitals and the last line's baseline; with a single line, that is half a capital above the
    // baseline.
    float baseline = float(pango_layout_get_baseline(set.layout.get())) / PANGO_SCALE;
    float furtherLines = float(set.box.height) * (1 - 1 / float(pango_layout_get_line_count(set.layout.get())));
    glm::vec2 middle(float(set.ink.x) + float(set.ink.width) / 2, baseline + (furtherLines - CAPITALS) / 2);
    return set.Path(middle, center, std::min(size / OUTLINE_SIZE, mostWidth / float(std::max(set.ink.width, 1))));
}

std::string IconPath(const std::string& name, glm::vec2 center, float size) {
    SetText set(name, ICONS, OUTLINE_SIZE);
    // A name that the font knows becomes one square sign; any other stays a row of letters.
    if (float(set.box.width) > OUTLINE_SIZE * 1.1f) throw Error(fmt::format("there is no icon {}", name));
    // Centred by the square that stands on the baseline, not by the ink, so that a sign keeps the
    // place it has within its square.
    float baseline = float(pango_layout_get_baseline(set.layout.get())) / PANGO_SCALE;
    return set.Path({OUTLINE_SIZE / 2, baseline - OUTLINE_SIZE / 2}, center, size / OUTLINE_SIZE);
}

std::string EmojiAddress(const std::string& emoji) {
    SetText set(emoji, EMOJI, EMOJI_SIZE, EMOJI_PICTURE);
    if (set.box.width > EMOJI_PICTURE + 8) throw Error(fmt::format("\"{}\" isn't one emoji", emoji));
    // The ink begins at ink.x, not at 0, so that is taken off again: ink 128 wide that begins at 4
    // is moved by (136 - 128) / 2 - 4 = 0.
    cairo_move_to(set.cairo.get(), (EMOJI_PICTURE - set.ink.width) / 2 - set.ink.x,
                  (EMOJI_PICTURE - set.ink.height) / 2 - set.ink.y);
    pango_cairo_show_layout(set.cairo.get(), set.layout.get());
    std::vector<uint8_t> png = ImageOf(set.surface.get()).ToPng();
    Owned<gchar, g_free> text(g_base64_encode(png.data(), png.size()));
    return std::string("data:image/png;base64,") + text.get();
}

}  // namespace SvgLibrary
