// A busy farm under an open screen: 1,000 objects of three pictures each, some of them moving.
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Picture.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "engine/Surface.h"
#include "engine/View.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <array>
#include <cmath>
#include <cstddef>
#include <map>

using namespace engine;

namespace {

constexpr Size kFrame{1136, 640};
constexpr int kKinds = 100;
constexpr int kColumns = 25;
constexpr int kRows = 40;
constexpr float kZoom = 0.5f;

/// An isometric solid as map objects are: much of its rectangle is transparent.
Image solid(int width, int height, Color color)
{
    Image image(width, height);
    const float halfWidth = static_cast<float>(width) / 2;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const float side = std::abs(static_cast<float>(x) - halfWidth) / 2;
            if (static_cast<float>(y) >= side && static_cast<float>(height - y) >= side)
                image.set(x, y, color);
        }
    }
    return image;
}

struct Part
{
    int width, height;
    Point place; ///< of its centre, from the object's foot
};

constexpr std::array kParts = {Part{256, 128, {0, 32}}, Part{192, 224, {0, 60}}, Part{64, 64, {20, 40}}};

Color colorOf(int kind, std::size_t part)
{
    return {static_cast<std::uint8_t>(kind * 6), static_cast<std::uint8_t>(90 * part), 120, 255};
}

Point footOf(int column, int row)
{
    return {static_cast<float>(column) * 128 + static_cast<float>(row % 2) * 64,
            static_cast<float>(kRows - row) * 32};
}

/// All objects stand around the middle of the screen; about a fifth of them can be seen.
constexpr Point kCamera{-500, -130};

class Farm
{
public:
    Farm()
    {
        View::setFrameSize(kFrame);
        View::setPixelFactor(2);
        Engine::reset();
        const auto scene = make<Scene>();
        Scene::show(scene);

        std::vector<Ref<Texture>> textures;
        for (int kind = 0; kind < kKinds; ++kind)
            for (std::size_t part = 0; part < kParts.size(); ++part)
                textures.push_back(
                    make<Texture>(solid(kParts[part].width, kParts[part].height, colorOf(kind, part))));

        const auto map = make<Node>();
        map->setScale(kZoom);
        map->setPosition(kCamera);
        scene->addChild(map);
        for (int row = 0; row < kRows; ++row) {
            for (int column = 0; column < kColumns; ++column) {
                const int number = row * kColumns + column;
                const auto object = make<Node>();
                object->setPosition(footOf(column, row));
                map->addChild(object, row);
                for (std::size_t part = 0; part < kParts.size(); ++part) {
                    const auto picture = make<Picture>(
                        textures[static_cast<std::size_t>(number) % kKinds * kParts.size() + part]);
                    picture->setPosition(kParts[part].place);
                    object->addChild(picture);
                    if (part == 2 && number % 5 == 0)
                        picture->run(forever(sequence({moveBy(0.5f, {0, 4}), moveBy(0.5f, {0, -4})})));
                }
            }
        }
        scene->addChild(make<ColorLayer>(Color{0, 0, 0, 128}));
        screen = make<Picture>(make<Texture>(Image(900, 500, {250, 240, 215, 255})));
        screen->setPosition(284, 160);
        scene->addChild(screen);
    }

    ~Farm()
    {
        Surface::attach(nullptr);
        View::setPixelFactor(1);
        Engine::reset();
    }

    Ref<Picture> screen;
};

void drawFramesOn(benchmark::State& state, Size pixels)
{
    const Farm farm;
    const auto surface = Surface::offScreen(pixels);
    Surface::attach(surface.get());
    Engine::frame(); // uploads the pictures
    for (auto _ : state)
        Engine::frame();
    state.counters["quads"] = Renderer::instance().statistics().quads;
    state.counters["calls"] = Renderer::instance().statistics().drawCalls;
}

/// What the program itself costs: the pixels are too few to matter.
void updateAndSubmit(benchmark::State& state)
{
    drawFramesOn(state, {8, 8});
}

void wholeFrame(benchmark::State& state)
{
    drawFramesOn(state, kFrame);
}

/// The same quads with nothing around them, from one great texture: the least that the graphics library asks
/// for.
class BareLoop
{
public:
    BareLoop()
    {
        glGenTextures(1, &m_atlas);
        glBindTexture(GL_TEXTURE_2D, m_atlas);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, kAtlas, kAtlas, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        add(Scene::running());

        std::vector<std::uint16_t> indices;
        for (unsigned corner = 0; corner < m_vertices.size(); corner += 4)
            for (const unsigned step : {0, 1, 2, 0, 2, 3})
                indices.push_back(static_cast<std::uint16_t>(corner + step));
        m_indices = static_cast<int>(indices.size());
        unsigned buffers[2];
        glGenBuffers(2, buffers);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, m_indices * 2, indices.data(), GL_STATIC_DRAW);
        glBindBuffer(GL_ARRAY_BUFFER, buffers[1]);
        const float worldToScreen[] = {2 / View::designSize().width, 2 / View::designSize().height, -1, -1};
        ShaderProgram::standard()->use(worldToScreen);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    ~BareLoop() { glDeleteTextures(1, &m_atlas); }

    void draw() const
    {
        glClear(GL_COLOR_BUFFER_BIT);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vertices.size() * sizeof(Vertex)),
                     m_vertices.data(), GL_STREAM_DRAW);
        const auto attribute = [](unsigned index, int count, GLenum type, std::size_t offset) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<void*>(offset));
        };
        attribute(0, 2, GL_FLOAT, offsetof(Vertex, x));
        attribute(1, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        attribute(2, 2, GL_FLOAT, offsetof(Vertex, u));
        glDrawElements(GL_TRIANGLES, m_indices, GL_UNSIGNED_SHORT, nullptr);
        glFinish();
    }
    int quads() const { return m_indices / 6; }

private:
    void add(const Node* node)
    {
        const Transform toWorld = node->toWorldTransform();
        const Rect place{{}, node->size()};
        if (!place.size.isEmpty() && Rect{{}, View::designSize()}.intersects(toWorld.apply(place))) {
            if (const auto* picture = dynamic_cast<const Picture*>(node))
                add(toWorld, place, spotOf(picture->texture()), {255, 255, 255, 255});
            else if (dynamic_cast<const ColorLayer*>(node))
                add(toWorld, place, {0, 0, 0, 0}, {0, 0, 0, 128});
        }
        for (const auto& child : node->children())
            add(child);
    }

    void add(const Transform& toWorld, const Rect& place, const Rect& spot, Color color)
    {
        const auto corner = [&](float x, float y) {
            const Point world = toWorld.apply(Point{x * place.size.width, y * place.size.height});
            m_vertices.push_back({world.x, world.y, (spot.minX() + x * spot.size.width) / kAtlas,
                                  (spot.maxY() - y * spot.size.height) / kAtlas, color});
        };
        corner(0, 1);
        corner(1, 1);
        corner(1, 0);
        corner(0, 0);
    }

    /// All pictures lie one beside the other, in rows of the highest.
    Rect spotOf(const Texture* texture)
    {
        Rect& spot = m_spots[texture];
        if (spot.size.isEmpty()) {
            constexpr int kRowHeight = 500;
            if (m_nextX + texture->width() > kAtlas) {
                m_nextX = 0;
                m_nextY += kRowHeight;
            }
            const Image image = solid(texture->width(), texture->height(), {200, 150, 100, 255});
            glTexSubImage2D(GL_TEXTURE_2D, 0, m_nextX, m_nextY, image.width, image.height, GL_RGBA,
                            GL_UNSIGNED_BYTE, image.pixels.data());
            spot = {static_cast<float>(m_nextX), static_cast<float>(m_nextY), static_cast<float>(image.width),
                    static_cast<float>(image.height)};
            m_nextX += image.width;
        }
        return spot;
    }

    static constexpr int kAtlas = 8192;
    unsigned m_atlas = 0;
    int m_nextX = 0;
    int m_nextY = 0;
    int m_indices = 0;
    std::map<const Texture*, Rect> m_spots;
    std::vector<Vertex> m_vertices;
};

void bareLoop(benchmark::State& state)
{
    const Farm farm;
    const auto surface = Surface::offScreen(kFrame);
    glBindFramebuffer(GL_FRAMEBUFFER, surface->framebuffer());
    glViewport(0, 0, static_cast<int>(kFrame.width), static_cast<int>(kFrame.height));
    const BareLoop loop;
    for (auto _ : state)
        loop.draw();
    state.counters["quads"] = loop.quads();
}

BENCHMARK(updateAndSubmit)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(wholeFrame)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK(bareLoop)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

} // namespace
