/*
 * Keeps pictures ready for the graphics driver and uploads them when they are bound. A texture
 * from a file starts in the unread list, moves to the loaded list in Bind, and goes back when
 * ForgetUnseen drops it. Changed rows are tracked as one range, which Bind uploads and then
 * empties. Smooth textures are uploaded whole with their smaller copies, Plain ones by the changed
 * rows alone. BindTogether reads several files on other threads, but every GL call stays on the
 * calling thread.
 */
#include "engine/draw/gpu/Texture.h"

#include "engine/base/Errors.h"
#include "engine/base/Time.h"
#include "engine/draw/gpu/BindTogether.h"
#include "engine/draw/gpu/GlContext.h"
#include "engine/draw/gpu/TextureMemory.h"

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
    // An entry without a valid future means that nobody has begun to read the file; Bind then
    // reads it itself.
    std::unordered_map<const Texture*, std::future<std::vector<Image>>> unread;
};
FileTextures& FromFiles() {
    // Never freed, because every Texture's destructor comes here, also those of static objects at
    // exit.
    static auto& textures = *new FileTextures;
    return textures;
}

// Colours multiplied by their alpha blend and shrink without dark fringes.
void MultiplyByAlpha(std::uint8_t* pixels, std::size_t size) {
    for (std::size_t i = 0; i < size; i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest: 10 at alpha 100 gives 1127 / 255 = 4, where plain
        // division would give 3.
        for (int c = 0; c < 3; ++c) pixels[i + c] = std::uint8_t((pixels[i + c] * alpha + 127) / 255);
    }
}

// The picture at half its size, also where that isn't whole.
Image Halve(const Image& image) {
    struct Source {
        int first, second;
        unsigned weight; // of the second, in 256ths
    };
    const auto sources = [](int size, int half) {
        std::vector<Source> result;
        for (int i = 0; i < half; ++i) {
            // The middle of the new pixel, measured in old pixels. From 5 to 2 pixels the middles
            // are 0.75 and 3.25: the first mixes pixels 0 and 1 with weight 192 for the second,
            // the other mixes 3 and 4 with weight 64. A side of 1 stays 1 and uses pixel 0 twice.
            const float middle = (float(i) + 0.5f) * float(size) / float(half) - 0.5f;
            const int first = int(middle);
            result.push_back({first, std::min(first + 1, size - 1), unsigned((middle - float(first)) * 256)});
        }
        return result;
    };
    Image half(std::max(image.Width() / 2, 1), std::max(image.Height() / 2, 1));
    const std::vector<Source> columns = sources(image.Width(), half.Width());
    std::uint8_t* pixel = half.Data();
    for (const Source& row : sources(image.Height(), half.Height())) {
        const std::uint8_t* upper = image.Data() + std::size_t(row.first) * image.Width() * 4;
        const std::uint8_t* lower = image.Data() + std::size_t(row.second) * image.Width() * 4;
        for (const Source& column : columns)
            for (int c = 0; c < 4; ++c) {
                const int left = column.first * 4 + c, right = column.second * 4 + c;
                // The weights of each direction add up to 256, so both together scale by 65536;
                // the shift by 16 takes that away again, after adding half for rounding.
                const unsigned above = upper[left] * (256 - column.weight) + upper[right] * column.weight;
                const unsigned below = lower[left] * (256 - column.weight) + lower[right] * column.weight;
                *pixel++ = std::uint8_t((above * (256 - row.weight) + below * row.weight + (1 << 15)) >> 16);
            }
    }
    return half;
}

// The picture, and smaller ones down to a single pixel. A software driver would first have to compile what
// makes them.
std::vector<Image> ReadForDriver(const Texture& texture) {
    std::vector<Image> levels;
    levels.push_back(texture.Read());
    Image& image = levels.front();
    // Must come before halving, so that clear pixels add no colour to the smaller copies.
    MultiplyByAlpha(image.Data(), std::size_t(image.Width()) * std::size_t(image.Height()) * 4);
    while (levels.back().Width() > 1 || levels.back().Height() > 1) levels.push_back(Halve(levels.back()));
    return levels;
}

// To the bound texture.
void Upload(const std::uint8_t* pixels, int width, int top, int bottom, int level = 0) {
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, top, width, bottom - top, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

} // namespace

void BindTogether(const std::vector<Texture*>& textures) {
    constexpr std::size_t k_atOnce = 4; // each needs memory for its pixels
    auto& unread = FromFiles().unread;
    std::vector<Texture*> fresh;
    for (Texture* texture : textures)
        if (unread.contains(texture) && std::ranges::find(fresh, texture) == fresh.end())
            fresh.push_back(texture);
    // A sliding window: with six files, the first four rounds only start reading, the fifth starts
    // the fifth file and then binds the first, and the last rounds just bind. A single file gains
    // nothing from a thread and is left to the loop below.
    for (std::size_t i = 0; i < fresh.size() + k_atOnce && fresh.size() > 1; ++i) {
        if (i < fresh.size())
            unread[fresh[i]] = std::async(std::launch::async, ReadForDriver, std::cref(*fresh[i]));
        if (i >= k_atOnce) fresh[i - k_atOnce]->Bind();
    }
    for (Texture* texture : textures) texture->Bind();
}

std::size_t TextureMemory() {
    std::size_t bytes = 0; // with smaller copies of each, which take a third more
    for (const Texture* texture : FromFiles().loaded)
        bytes += std::size_t(texture->Width()) * std::size_t(texture->Height()) * 4 * 4 / 3;
    return bytes;
}

// All rows begin as changed, so the first Bind uploads the whole picture. The size is taken before
// the image is moved away, because the fields are declared in that order.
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
    // The bytes 0, 0, 1, 44 make 1 * 256 + 44 = 300.
    const auto number = [&](int at) {
        return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3];
    };

    std::shared_ptr<Texture> texture(new Texture(number(16), number(20)));
    texture->m_file = file;
    texture->m_wrap = wrap;
    texture->m_dirtyBottom = texture->m_height;
    // Creates an empty entry, which marks the file as not yet read.
    FromFiles().unread[texture.get()];
    return texture;
}

Texture::~Texture() {
    std::erase(FromFiles().loaded, this);
    // Erasing a future from std::async waits for its thread, so a reader can't outlive the texture
    // it works on.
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
    // An empty range must not join the new one, or row 0 would always be included. Rows 10 to 20
    // and then 40 to 50 become 10 to 50; the rows between are simply sent again.
    const bool clean = m_dirtyTop == m_dirtyBottom;
    m_dirtyTop = clean ? y : std::min(m_dirtyTop, y);
    m_dirtyBottom = std::max(clean ? 0 : m_dirtyBottom, y + part.Height());
}

void Texture::ForgetUnseen() {
    constexpr double k_seconds = 20;
    if (!GlContext::Exists()) return;
    std::erase_if(FromFiles().loaded, [](Texture* texture) {
        if (texture->m_lastSeen + k_seconds > Time::RealNow()) return false;
        glDeleteTextures(1, &texture->m_id);
        texture->m_id = 0;
        // The new driver texture will be blank, so all rows count as changed again.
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
        // Halving 300 x 200 down to 1 x 1 gives 9 sizes, and 1 + int(log2(300)) is 9 too. This has
        // to match the number of levels from ReadForDriver, since the storage can't grow later.
        const int levels = smooth ? 1 + int(std::log2(std::max(m_width, m_height))) : 1;
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, m_width, m_height);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
        const int wrap = m_wrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    }
    if (m_dirtyTop < m_dirtyBottom) {
        if (smooth) {
            // Takes the entry out of the list, whether or not a thread was reading it. get() waits
            // for the thread and passes on what it threw.
            const auto reading = FromFiles().unread.extract(this);
            const bool isRead = reading && reading.mapped().valid();
            const std::vector<Image> levels = isRead ? reading.mapped().get() : ReadForDriver(*this);
            for (int i = 0; i < int(levels.size()); ++i)
                Upload(levels[i].Data(), levels[i].Width(), 0, levels[i].Height(), i);
        } else {
            const std::size_t row = std::size_t(m_width) * 4;
            // A copy, because m_image keeps its colours unmultiplied; working in place would
            // darken them again with each upload.
            std::vector<std::uint8_t> rows(m_image.Data() + m_dirtyTop * row,
                                           m_image.Data() + m_dirtyBottom * row);
            MultiplyByAlpha(rows.data(), rows.size());
            Upload(rows.data(), m_width, m_dirtyTop, m_dirtyBottom);
        }
        m_dirtyTop = m_dirtyBottom = 0;
    }
    return m_id;
}

} // namespace engine
