#include "engine/draw/gpu/Texture.h"

#include "engine/base/Errors.h"
#include "engine/base/Time.h"
#include "engine/draw/gpu/BindTogether.h"
#include "engine/draw/gpu/GlContext.h"

#include <epoxy/gl.h>

#include <fstream>
#include <future>
#include <unordered_map>

namespace engine {
namespace {

// Textures that come from files: those that the driver has, and the others with what is being read of them.
// The lists outlive the last of them.
struct FileTextures {
    std::vector<Texture*> loaded;
    std::unordered_map<const Texture*, std::future<Image>> unread;
};
FileTextures& FromFiles() {
    static auto& textures = *new FileTextures;
    return textures;
}

// Colours multiplied by their alpha blend and shrink without dark fringes.
void MultiplyByAlpha(std::uint8_t* pixels, std::size_t size) {
    for (std::size_t i = 0; i < size; i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (int c = 0; c < 3; ++c) pixels[i + c] = std::uint8_t((pixels[i + c] * alpha + 127) / 255);
    }
}
Image ReadForDriver(const Texture& texture) {
    Image image = texture.Read();
    MultiplyByAlpha(image.Data(), std::size_t(image.Width()) * std::size_t(image.Height()) * 4);
    return image;
}

// To the bound texture.
void Upload(const std::uint8_t* pixels, int width, int top, int bottom) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, width, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

} // namespace

void BindTogether(const std::vector<Texture*>& textures) {
    constexpr std::size_t kAtOnce = 4; // each needs memory for its pixels
    auto& unread = FromFiles().unread;
    std::vector<Texture*> fresh;
    for (Texture* texture : textures)
        if (unread.contains(texture) && std::ranges::find(fresh, texture) == fresh.end())
            fresh.push_back(texture);
    for (std::size_t i = 0; i < fresh.size() + kAtOnce && fresh.size() > 1; ++i) {
        if (i < fresh.size())
            unread[fresh[i]] = std::async(std::launch::async, ReadForDriver, std::cref(*fresh[i]));
        if (i >= kAtOnce) fresh[i - kAtOnce]->Bind();
    }
    for (Texture* texture : textures) texture->Bind();
}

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
    FromFiles().unread[texture.get()];
    return texture;
}

Texture::~Texture() {
    std::erase(FromFiles().loaded, this);
    FromFiles().unread.erase(this);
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
    std::erase_if(FromFiles().loaded, [](Texture* texture) {
        if (texture->m_lastSeen + kSeconds > Time::RealNow()) return false;
        glDeleteTextures(1, &texture->m_id);
        texture->m_id = 0;
        texture->m_dirtyBottom = texture->m_height;
        FromFiles().unread[texture];
        return true;
    });
}

unsigned Texture::Bind() {
    GlContext::EnsureExists();
    m_lastSeen = Time::RealNow();
    const bool fresh = m_id == 0;
    if (fresh) glGenTextures(1, &m_id);
    if (fresh && !m_file.empty()) FromFiles().loaded.push_back(this);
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
        if (m_file.empty()) {
            const std::size_t row = std::size_t(m_width) * 4;
            std::vector<std::uint8_t> rows(m_image.Data() + m_dirtyTop * row,
                                           m_image.Data() + m_dirtyBottom * row);
            MultiplyByAlpha(rows.data(), rows.size());
            Upload(rows.data(), m_width, m_dirtyTop, m_dirtyBottom);
        } else {
            const auto reading = FromFiles().unread.extract(this);
            const bool isRead = reading && reading.mapped().valid();
            Upload((isRead ? reading.mapped().get() : ReadForDriver(*this)).Data(), m_width, 0, m_height);
        }
        if (smooth) glGenerateMipmap(GL_TEXTURE_2D);
        m_dirtyTop = m_dirtyBottom = 0;
    }
    return m_id;
}

} // namespace engine
