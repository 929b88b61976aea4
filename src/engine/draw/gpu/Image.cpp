#include "engine/draw/gpu/Image.h"

#include "engine/base/Errors.h"
#include "engine/store/Files.h"

#include <SDL_image.h>
#include <png.h>

namespace engine {
namespace {

struct SurfaceDeleter {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SurfacePtr = std::unique_ptr<SDL_Surface, SurfaceDeleter>;

// A view of the image's own pixels.
SurfacePtr SurfaceOf(const Image& image) {
    return SurfacePtr(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(image.Data()),
                                                         image.Width(), image.Height(), 32, image.Width() * 4,
                                                         SDL_PIXELFORMAT_RGBA32));
}

template <class Save> std::string Encode(const Image& image, Save save) {
    const std::size_t size = std::size_t(image.Width()) * image.Height() * 5 + 65536; // more than it can need
    const auto bytes = std::make_unique_for_overwrite<char[]>(size);
    SDL_RWops* stream = SDL_RWFromMem(bytes.get(), int(size));
    const int failed = save(SurfaceOf(image).get(), stream);
    const std::size_t written = std::size_t(SDL_RWtell(stream));
    SDL_RWclose(stream);
    if (failed) throw FormatError(std::string("Can't encode the picture: ") + IMG_GetError());
    return std::string(bytes.get(), written);
}

} // namespace

Image::Image(int width, int height, Color fill)
    : m_width(width), m_height(height), m_pixels(std::size_t(width) * height * 4) {
    if (fill == Color{0, 0, 0, 0}) return;
    const float channels[] = {fill.r, fill.g, fill.b, fill.a};
    for (std::size_t i = 0; i < m_pixels.size(); ++i)
        m_pixels[i] = std::uint8_t(std::lround(Clamp01(channels[i % 4]) * 255));
}

Image Image::Decode(std::string_view bytes) {
    // Atlases are large: their pixels go to where they stay, without a copy.
    png_image png{.version = PNG_IMAGE_VERSION};
    if (png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) {
        png.format = PNG_FORMAT_RGBA;
        Image image(int(png.width), int(png.height));
        if (!png_image_finish_read(&png, nullptr, image.Data(), 0, nullptr))
            throw FormatError(std::string("Not a picture: ") + png.message);
        return image;
    }
    SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    SurfacePtr rgba(stream ? IMG_Load_RW(stream, 1) : nullptr);
    if (!rgba) throw FormatError(std::string("Not a picture: ") + IMG_GetError());
    rgba.reset(SDL_ConvertSurfaceFormat(rgba.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!rgba) throw FormatError(std::string("Can't convert the picture: ") + SDL_GetError());

    Image image(rgba->w, rgba->h);
    for (int y = 0; y < rgba->h; ++y)
        std::memcpy(image.At(0, y),
                    static_cast<const std::uint8_t*>(rgba->pixels) + std::size_t(y) * rgba->pitch,
                    std::size_t(rgba->w) * 4);
    return image;
}

Image Image::Load(const std::filesystem::path& file) {
    return Decode(Files::Read(file));
}

std::string Image::EncodePng() const {
    return Encode(*this,
                  [](SDL_Surface* surface, SDL_RWops* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
}
std::string Image::EncodeJpeg(int quality) const {
    return Encode(*this, [&](SDL_Surface* surface, SDL_RWops* stream) {
        return IMG_SaveJPG_RW(surface, stream, 0, quality);
    });
}

void Image::SavePng(const std::filesystem::path& file) const {
    png_image png{.version = PNG_IMAGE_VERSION,
                  .width = png_uint_32(m_width),
                  .height = png_uint_32(m_height),
                  .format = PNG_FORMAT_RGBA,
                  .flags = PNG_IMAGE_FLAG_FAST}; // a larger file in a third of the time
    if (!png_image_write_to_file(&png, file.c_str(), 0, Data(), 0, nullptr))
        throw FormatError("Can't write " + file.string() + ": " + png.message);
}

Color Image::ColorAt(int x, int y) const {
    const std::uint8_t* pixel = const_cast<Image*>(this)->At(x, y);
    return Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

} // namespace engine
