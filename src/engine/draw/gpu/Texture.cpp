#include "engine/draw/gpu/Texture.h"

#include "engine/base/Errors.h"
#include "engine/base/Time.h"
#include "engine/draw/gpu/GlContext.h"

#include <epoxy/gl.h>

#include <fstream>

namespace engine {
namespace {

// Those that come from files, and are in the driver. The list outlives the last of them.
std::vector<Texture*>& Loaded() {
    static auto& loaded = *new std::vector<Texture*>;
    return loaded;
}

// Rows of the bound texture. Colours multiplied by their alpha blend and shrink without dark fringes. They go
// over in pieces, for an atlas is large and needn't be in memory twice.
void Upload(const Image& image, int top, int bottom) {
    constexpr int kRowsAtOnce = 64;
    const std::size_t row = std::size_t(image.Width()) * 4;
    std::vector<std::uint8_t> pixels;
    for (int first = top, last; first < bottom; first = last) {
        last = std::min(first + kRowsAtOnce, bottom);
        pixels.assign(image.Data() + first * row, image.Data() + last * row);
        for (std::size_t i = 0; i < pixels.size(); i += 4) {
            const unsigned alpha = pixels[i + 3];
            if (alpha == 255) continue;
            for (int c = 0; c < 3; ++c) pixels[i + c] = std::uint8_t((pixels[i + c] * alpha + 127) / 255);
        }
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, image.Width(), last - first, GL_RGBA, GL_UNSIGNED_BYTE,
                        pixels.data());
    }
}

} // namespace

Texture::Texture(Image image, Wrap wrap, Detail detail)
    : m_width(image.Width()),
      m_height(image.Height()),
      m_wrap(wrap),
      m_detail(detail),
      m_image(std::move(image)),
      m_dirtyBottom(m_height) {}

std::shared_ptr<Texture> Texture::FromFile(const std::filesystem::path& file, Wrap wrap) {
    // A PNG file begins with 16 fixed bytes, then its width and height, the highest byte first.
    std::array<unsigned char, 24> head{};
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(reinterpret_cast<char*>(head.data()), head.size()) ||
        std::memcmp(&head[1], "PNG", 3) != 0)
        throw FormatError(file.string() + " isn't a PNG file");
    const auto number = [&](int at) {
        return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
    };

    std::shared_ptr<Texture> texture(new Texture(number(16), number(20)));
    texture->m_file = file;
    texture->m_wrap = wrap;
    texture->m_dirtyBottom = texture->m_height;
    return texture;
}

Texture::~Texture() {
    std::erase(Loaded(), this);
    if (m_id && GlContext::Exists()) glDeleteTextures(1, &m_id);
}

Image Texture::Read() const {
    return m_file.empty() ? m_image : Image::Load(m_file);
}

void Texture::Update(int x, int y, const Image& part) {
    for (int row = 0; row < part.Height(); ++row)
        std::memcpy(m_image.At(x, y + row), part.Data() + std::size_t(row) * part.Width() * 4,
                    std::size_t(part.Width()) * 4);
    const bool clean = m_dirtyTop == m_dirtyBottom;
    m_dirtyTop = clean ? y : std::min(m_dirtyTop, y);
    m_dirtyBottom = std::max(clean ? 0 : m_dirtyBottom, y + part.Height());
}

void Texture::ForgetUnseen() {
    constexpr double kSeconds = 20;
    if (!GlContext::Exists()) return;
    std::erase_if(Loaded(), [](Texture* texture) {
        if (texture->m_lastSeen + kSeconds > Time::RealNow()) return false;
        glDeleteTextures(1, &texture->m_id);
        texture->m_id = 0;
        texture->m_dirtyBottom = texture->m_height;
        return true;
    });
}

unsigned Texture::Bind() {
    GlContext::EnsureExists();
    m_lastSeen = Time::RealNow();
    const bool fresh = m_id == 0;
    if (fresh) glGenTextures(1, &m_id);
    if (fresh && !m_file.empty()) Loaded().push_back(this);
    glBindTexture(GL_TEXTURE_2D, m_id);
    const bool smooth = m_detail == Detail::Smooth;
    if (fresh) {
        const int levels = smooth ? 1 + int(std::log2(std::max(m_width, m_height))) : 1;
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, m_width, m_height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
        const int wrap = m_wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    }
    if (m_dirtyTop < m_dirtyBottom) {
        if (m_file.empty())
            Upload(m_image, m_dirtyTop, m_dirtyBottom);
        else
            Upload(Image::Load(m_file), m_dirtyTop, m_dirtyBottom);
        if (smooth) glGenerateMipmap(GL_TEXTURE_2D);
        m_dirtyTop = m_dirtyBottom = 0;
    }
    return m_id;
}

} // namespace engine
