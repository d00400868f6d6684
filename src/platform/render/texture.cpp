/*
 * Creates OpenGL 2D textures, fills them with pixels, reads them back, and loads named ones from
 * the built-in files. Storage comes from Grow, which the constructors run before any pixels are
 * uploaded through Update or UpdateCoverage. Each method that changes a texture calls
 * Gl::g_state.EditTexture first, because the gl calls after it act on whatever is bound to
 * GL_TEXTURE_2D. A texture lives no longer than its window's context, so the two caches here,
 * White and LoadAsset, ask IsAlive before handing one out again.
 */
#include "platform/render/texture.h"

#include "platform/device/files.h"
#include "platform/render/gl.h"
#include "platform/render/gl_state.h"

Texture::Texture(std::string name, int width, int height, Kind kind)
    : m_name(std::move(name)), m_width(width), m_height(height), m_kind(kind), m_object(GlObject::Kind::Texture) {
    Grow(width, height);
    // GL's own default for shrinking expects mipmaps, and a texture without them would be
    // incomplete and read as black.
    SetFilter(Filter::Linear);
    SetWrap(Wrap::Clamp);
}

// Replaces the storage under the same GL name, so holders of Id() need no update. The size is
// checked before anything changes: after a throw here, an existing texture keeps its old storage
// and size.
void Texture::Grow(int width, int height) {
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    if (width <= 0 || height <= 0 || width > largest || height > largest)
        throw std::runtime_error(fmt::format("texture \"{}\" can't be {} x {}", m_name, width, height));
    Gl::g_state.EditTexture(Id());
    if (m_kind == Kind::Coverage) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
        // The shader sees white with the stored byte as alpha: 128 reads as (1, 1, 1, 0.5), so
        // coverage and colour textures can share a shader.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    } else {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    }
    // UvScale divides by these, so they must follow the storage: pixel 64 lies at 0.25 in a width
    // of 256 and at 0.125 after growing to 512.
    m_width = width;
    m_height = height;
}

Texture::Texture(const Image& image, std::string name) : Texture(std::move(name), image.width, image.height) {
    Update(image);
}

std::shared_ptr<Texture> Texture::FromPicture(std::span<const uint8_t> bytes, const std::string& name) {
    return std::make_shared<Texture>(Image::Decode(bytes, name), name);
}

const std::shared_ptr<Texture>& Texture::White() {
    // Tests open one window after another; a texture of a window that is gone would read as black.
    static std::shared_ptr<Texture> white;
    // Callers get a reference to this one pointer, so a replacement made here shows through
    // references taken earlier.
    if (!white || !white->IsAlive()) white = std::make_shared<Texture>(Image(1, 1, Color()), "white");
    return white;
}

void Texture::SetWrap(Wrap wrap) {
    GLint mode = wrap == Wrap::Clamp ? GL_CLAMP_TO_EDGE : wrap == Wrap::Repeat ? GL_REPEAT : GL_MIRRORED_REPEAT;
    Gl::g_state.EditTexture(Id());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, mode);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, mode);
}

void Texture::SetFilter(Filter filter) {
    Gl::g_state.EditTexture(Id());
    // Later updates write level 0 only; the smaller levels follow when this filter is set again.
    if (filter == Filter::Mipmaps) glGenerateMipmap(GL_TEXTURE_2D);
    GLint small = filter == Filter::Nearest  ? GL_NEAREST
                  : filter == Filter::Linear ? GL_LINEAR
                                             : GL_LINEAR_MIPMAP_LINEAR;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, small);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter == Filter::Nearest ? GL_NEAREST : GL_LINEAR);
}

void Texture::Update(const Image& image, int x, int y) {
    Gl::g_state.EditTexture(Id());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
}

void Texture::UpdateCoverage(const uint8_t* bytes, int x, int y, int width, int height) {
    Gl::g_state.EditTexture(Id());
    // Rows of single bytes are packed tightly. With an alignment of 4, a row 5 wide would be read
    // as 8 bytes and the picture would shear.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, bytes);
}

// OpenGL ES can't read a texture directly, so it is attached to a temporary framebuffer and read
// from there. The caller's read binding is put back afterwards. The swizzle works only in
// sampling, so coverage comes back in the red channel.
Image Texture::Read() const {
    GLint previous = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &previous);
    GlObject framebuffer(GlObject::Kind::Framebuffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer.Id());
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, Id(), 0);
    Image image(m_width, m_height);
    glReadPixels(0, 0, m_width, m_height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(previous));
    return image;
}

template <>
std::shared_ptr<Texture> LoadAsset<Texture>(const std::string& name) {
    std::shared_ptr<Texture> texture = NamedAssets<Texture>::Find(name);
    if (texture && texture->IsAlive()) return texture;
    // The bare name goes first, so a name that already has its ending works too. A folder of that
    // name is passed over and doesn't hide a picture such as name.png.
    for (const char* ending : {"", ".png", ".jpg"}) {
        std::string path = Files::BuiltinPath(name + ending);
        if (!Files::Exists(path) || Files::IsFolder(path)) continue;
        texture = std::make_shared<Texture>(Image::Load(path), name);
        NamedAssets<Texture>::Add(name, texture);
        return texture;
    }
    throw std::runtime_error(fmt::format("there is no texture \"{}\"", name));
}
