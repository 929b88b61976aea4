// Packs the drawings of one folder into an atlas: a picture, and a list that says where each drawing lies in
// it. A folder with many drawings gets several, in the order of their names: each is read when something from
// it first shows.
//
//   pack_atlas SCALE DRAWINGS PICTURES OUTPUT
//
// SCALE     pixels in the atlas for one unit of a drawing
// DRAWINGS  folder of .svg files: their names, origins and borders
// PICTURES  the same files, drawn as .png
// OUTPUT    path of the atlas, without ending; further ones have a number behind it
//
// A sprite's pivot is the origin of its drawing, or its middle when the drawing begins at the origin. The
// attribute data-border (left, bottom, right, top, in units of the drawing) holds what keeps its size when it
// is stretched.

#include <nlohmann/json.hpp>
#include <png.h>
#include <pugixml.hpp>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <limits>
#include <sstream>
#include <stdexcept>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr int k_unitsPerWorldUnit = 128;
constexpr int k_padding = 4;                     // smaller versions of the atlas mustn't mix neighbours
constexpr int k_largestSide = 2048;              // that every graphics card takes
constexpr std::size_t k_pixelsInAtlas = 200'000; // or hardly more

struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;

    std::uint32_t* Row(int y) { return pixels.data() + std::size_t(y) * width; }
};

Picture ReadPng(const fs::path& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_file(&png, file.c_str())) throw std::runtime_error(png.message);
    png.format = PNG_FORMAT_RGBA;
    Picture picture{int(png.width), int(png.height),
                    std::vector<std::uint32_t>(std::size_t(png.width) * png.height)};
    if (!png_image_finish_read(&png, nullptr, picture.pixels.data(), 0, nullptr))
        throw std::runtime_error(png.message);
    return picture;
}

void WritePng(const fs::path& file, const Picture& picture) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = picture.width;
    png.height = picture.height;
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    if (!png_image_write_to_file(&png, file.c_str(), 0, picture.pixels.data(), 0, nullptr))
        throw std::runtime_error(file.string() + ": " + png.message);
}

std::vector<double> Numbers(std::string text) {
    std::replace(text.begin(), text.end(), ',', ' ');
    std::istringstream stream(text);
    return {std::istream_iterator<double>(stream), {}};
}

struct Drawing {
    std::string name;
    Picture picture;
    double pivotX = 0.5, pivotY = 0.5;
    std::vector<double> border;
    int x = 0, y = 0;
};

Drawing ReadDrawing(const fs::path& svg, const fs::path& png) {
    pugi::xml_document document;
    if (const auto result = document.load_file(svg.c_str()); !result)
        throw std::runtime_error(result.description());
    const pugi::xml_node root = document.child("svg");
    const auto box = Numbers(root.attribute("viewBox").value());
    if (box.size() != 4 || box[2] <= 0 || box[3] <= 0)
        throw std::runtime_error("a viewBox of four numbers is missing");

    Drawing drawing{.name = svg.stem(), .picture = ReadPng(png)};
    if (box[0] != 0 || box[1] != 0) {
        drawing.pivotX = -box[0] / box[2];
        drawing.pivotY = 1 + box[1] / box[3];
    }
    if (const auto border = root.attribute("data-border")) {
        drawing.border = Numbers(border.value());
        if (drawing.border.size() != 4)
            throw std::runtime_error("data-border needs four numbers: left bottom right top");
    }
    return drawing;
}

// Up to four colours that make up most of the drawing, without the dark ones of its outline.
std::vector<std::string> MainColors(const Picture& picture) {
    struct Shade {
        double red = 0, green = 0, blue = 0, count = 0; // sums
        double Brightness() const { return count > 0 ? std::max({red, green, blue}) / count / 255 : 0; }
        // Strong colours count for more than greys.
        double Weight() const {
            const double high = std::max({red, green, blue}), low = std::min({red, green, blue});
            return Brightness() < 0.55 ? 0 : count * (0.3 + (high - low) / high);
        }
    };
    std::array<Shade, 64> shades; // by two bits of each channel
    double opaque = 0;
    for (const std::uint32_t pixel : picture.pixels) {
        if (pixel >> 24 < 250) continue;
        const unsigned red = pixel & 255, green = pixel >> 8 & 255, blue = pixel >> 16 & 255;
        Shade& shade = shades[red >> 6 | green >> 6 << 2 | blue >> 6 << 4];
        shade.red += red;
        shade.green += green;
        shade.blue += blue;
        ++shade.count;
        ++opaque;
    }
    std::sort(shades.begin(), shades.end(),
              [](const Shade& a, const Shade& b) { return a.Weight() > b.Weight(); });

    std::vector<std::string> colors;
    for (const Shade& shade : shades) {
        if (colors.size() == 4 || shade.Weight() < 0.04 * opaque || shade.count == 0) break;
        char text[8];
        std::snprintf(text, sizeof text, "#%02x%02x%02x", unsigned(shade.red / shade.count),
                      unsigned(shade.green / shade.count), unsigned(shade.blue / shade.count));
        colors.emplace_back(text);
    }
    return colors;
}

// Where there is something to see, in 16 x 16 fields: a hexadecimal number for each row, from the top.
std::string Shape(Picture& picture) {
    constexpr int k_fields = 16;
    std::array<std::array<int, k_fields>, k_fields> balance{}; // of seen and unseen pixels
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            balance[std::size_t(y * k_fields / picture.height)][std::size_t(x * k_fields / picture.width)] +=
                picture.Row(y)[x] >> 24 < 128 ? -1 : 1;
    std::string shape;
    for (const auto& row : balance) {
        unsigned seen = 0;
        for (const int field : row) seen = seen << 1 | unsigned(field > 0);
        char text[5];
        std::snprintf(text, sizeof text, "%04x", seen);
        shape += text;
    }
    return shape;
}

// Fills rows from the tallest drawing to the lowest, each in the first row that still has room. Returns the
// height.
int Arrange(std::vector<Drawing>& drawings, int width) {
    struct Row {
        int x, y;
    };
    std::vector<Row> rows;
    int height = 0;
    for (Drawing& drawing : drawings) {
        const int w = drawing.picture.width + 2 * k_padding, h = drawing.picture.height + 2 * k_padding;
        if (w > width) return k_largestSide + 1;
        auto row =
            std::find_if(rows.begin(), rows.end(), [&](const Row& each) { return each.x + w <= width; });
        if (row == rows.end()) {
            row = rows.insert(row, {0, height});
            height += h;
        }
        drawing.x = row->x + k_padding;
        drawing.y = row->y + k_padding;
        row->x += w;
    }
    return height;
}

// The width with which the whole atlas is smallest: each pixel costs memory on the player's machine.
int BestWidth(std::vector<Drawing>& drawings) {
    constexpr int k_narrowest = 128, k_step = 32;
    int best = 0, smallest = std::numeric_limits<int>::max();
    for (int width = k_narrowest; width <= k_largestSide; width += k_step)
        if (const int height = Arrange(drawings, width);
            height <= k_largestSide && width * height < smallest) {
            best = width;
            smallest = width * height;
        }
    return best;
}

// The edge is repeated into the padding, so that nothing shines through where drawings meet.
void Draw(Drawing& drawing, Picture& atlas) {
    Picture& picture = drawing.picture;
    for (int y = -k_padding; y < picture.height + k_padding; ++y) {
        const std::uint32_t* from = picture.Row(std::clamp(y, 0, picture.height - 1));
        std::uint32_t* to = atlas.Row(drawing.y + y) + drawing.x;
        std::copy_n(from, picture.width, to);
        std::fill_n(to - k_padding, k_padding, from[0]);
        std::fill_n(to + picture.width, k_padding, from[picture.width - 1]);
    }
}

std::vector<Drawing> ReadDrawings(const fs::path& svgFolder, const fs::path& pngFolder) {
    std::vector<Drawing> drawings;
    for (const auto& entry : fs::recursive_directory_iterator(svgFolder)) {
        if (entry.path().extension() != ".svg") continue;
        try {
            drawings.push_back(ReadDrawing(
                entry.path(), (pngFolder / fs::relative(entry.path(), svgFolder)).replace_extension(".png")));
        } catch (const std::exception& error) {
            throw std::runtime_error(entry.path().string() + ": " + error.what());
        }
    }
    return drawings;
}

void Pack(std::vector<Drawing> drawings, double scale, const std::string& output) {
    std::sort(drawings.begin(), drawings.end(), [](const Drawing& a, const Drawing& b) {
        return std::tuple(-a.picture.height, a.name) < std::tuple(-b.picture.height, b.name);
    });

    const int width = BestWidth(drawings), height = Arrange(drawings, width);
    if (height > k_largestSide) throw std::runtime_error(output + ": a drawing is too large");

    Picture atlas{width, height, std::vector<std::uint32_t>(std::size_t(width) * height)};
    nlohmann::ordered_json sprites;
    for (Drawing& drawing : drawings) {
        Draw(drawing, atlas);
        auto& sprite = sprites[drawing.name] = {{"x", drawing.x},
                                                {"y", drawing.y},
                                                {"w", drawing.picture.width},
                                                {"h", drawing.picture.height},
                                                {"pivot", {drawing.pivotX, drawing.pivotY}},
                                                {"ppu", k_unitsPerWorldUnit * scale},
                                                {"colors", MainColors(drawing.picture)},
                                                {"shape", Shape(drawing.picture)}};
        for (const double side : drawing.border) sprite["border"].push_back(side * scale);
    }
    WritePng(output + ".png", atlas);
    std::ofstream(output + ".json") << nlohmann::ordered_json{{"sprites", sprites}}.dump(1) << '\n';
}

void PackAll(std::vector<Drawing> drawings, double scale, const std::string& output) {
    std::sort(drawings.begin(), drawings.end(),
              [](const Drawing& a, const Drawing& b) { return a.name < b.name; });
    const auto name = [&](std::size_t number) {
        return number == 1 ? output : output + "_" + std::to_string(number);
    };
    std::size_t count = 0;
    for (auto next = drawings.begin(); next != drawings.end();) {
        std::vector<Drawing> part;
        for (std::size_t pixels = 0; next != drawings.end() && pixels < k_pixelsInAtlas; ++next) {
            pixels += next->picture.pixels.size();
            part.push_back(std::move(*next));
        }
        Pack(std::move(part), scale, name(++count));
    }
    // From a time when there were more.
    for (std::size_t number = count + 1; fs::remove(name(number) + ".json"); ++number)
        fs::remove(name(number) + ".png");
}

} // namespace

int main(int count, char** arguments) {
    if (count != 5) {
        std::fprintf(stderr, "pack_atlas SCALE DRAWINGS PICTURES OUTPUT\n");
        return 2;
    }
    try {
        PackAll(ReadDrawings(arguments[2], arguments[3]), std::stod(arguments[1]), arguments[4]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
