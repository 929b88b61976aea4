#pragma once

#include "engine/draw/gpu/Image.h"

#include <memory>

namespace engine {

// A picture for drawing. Its size is known at once; the graphics driver gets it when it is first drawn, so
// code that draws nothing needs no driver.
class Texture {
public:
    enum class Wrap { Clamp, Repeat };
    enum class Detail { Smooth, Plain }; // Smooth: also good when drawn much smaller

    explicit Texture(Image image, Wrap wrap = Wrap::Clamp, Detail detail = Detail::Smooth);
    // A PNG file, read when first drawn. Throws FormatError when it isn't one.
    static std::shared_ptr<Texture> FromFile(const std::filesystem::path& file, Wrap wrap = Wrap::Clamp);
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    Vec2 Size() const { return {float(m_width), float(m_height)}; }
    bool Repeats() const { return m_wrap == Wrap::Repeat; }

    // Changes a part; (x, y) is its top left pixel.
    void Update(int x, int y, const Image& part);
    virtual Image Read() const;

    // For the painter: uploads what is new.
    virtual unsigned Bind();

    // Pictures that come from files leave the graphics driver when nothing has shown them for a while, as
    // after a change of place. They come back when they are drawn again.
    static void ForgetUnseen();

protected:
    Texture(int width, int height) : m_width(width), m_height(height) {}

    int m_width = 0, m_height = 0;
    unsigned m_id = 0;

private:
    Wrap m_wrap = Wrap::Clamp;
    Detail m_detail = Detail::Smooth;
    std::filesystem::path m_file;
    double m_lastSeen = 0;
    Image m_image;                         // empty while it is only in the file
    int m_dirtyTop = 0, m_dirtyBottom = 0; // rows to upload again
};

using TexturePtr = std::shared_ptr<Texture>;

} // namespace engine
