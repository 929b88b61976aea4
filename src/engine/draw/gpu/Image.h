#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: a byte each for red, green, blue and alpha, the top row first.
class Image {
public:
    Image() = default;
    Image(int width, int height, Color fill = {0, 0, 0, 0});

    // PNG or JPEG. Throws FormatError for anything else, FileError when the file can't be read.
    static Image Decode(std::string_view bytes);
    static Image Load(const std::filesystem::path& file);

    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 90) const;
    void SavePng(const std::filesystem::path& file) const;

    int Width() const { return m_width; }
    int Height() const { return m_height; }
    bool IsEmpty() const { return m_pixels.empty(); }
    const std::uint8_t* Data() const { return m_pixels.data(); }
    std::uint8_t* Data() { return m_pixels.data(); }
    std::uint8_t* At(int x, int y) { return &m_pixels[(std::size_t(y) * m_width + x) * 4]; }
    Color ColorAt(int x, int y) const; // from the top left

private:
    int m_width = 0, m_height = 0;
    std::vector<std::uint8_t> m_pixels;
};

} // namespace engine
