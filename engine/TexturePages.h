// Where textures lie on the graphics card. Only the renderer and its neighbours look in here.
#pragma once

#include "engine/Texture.h"

#include <vector>

namespace engine {

/// A picture on the graphics card, either shared by many small textures or all of one.
struct TexturePage
{
    struct Span
    {
        int x, width;
    };
    struct Shelf
    {
        int y, height;
        std::vector<Span> free; // from left to right, never touching
    };

    /// Pictures that are drawn in turns must lie on one page to go out in one call. Small ones are drawn by
    /// the hundred, so the few large ones must not crowd them out; and from afar, all are drawn from their
    /// halves.
    enum class Sort
    {
        Small,
        Large,
        Halved
    };

    TexturePage(int width, int height);
    ~TexturePage();
    TexturePage(const TexturePage&) = delete;

    unsigned id = 0;
    int width;
    int height;
    bool nearest = false;
    Sort sort = Sort::Small; ///< of those who share it
    Point white; ///< shares of the page: a white pixel in shared pages, for quads without a texture
    std::vector<Shelf> shelves;
};

class TexturePages
{
public:
    /// Uploads the texture at its first drawing. One that is drawn small has a copy of half its size.
    static const Texture::Spot& find(Texture& texture, bool isDrawnSmall);
    /// Some of the files that are in use and have not been drawn yet (Texture.cpp).
    static void uploadAhead();
    /// Another picture in the same place, as for a film. False: it has to be placed anew.
    static bool refill(Texture& texture, Image& image);
    /// A page of its own, to be drawn on.
    static TexturePage& makeDrawable(Texture& texture);
    /// Gives its pages back.
    static void release(Texture& texture);
    /// For quads without a texture when no page is in use.
    static TexturePage& any();
    /// Between two frames. One page stays, for the next frame would ask for it again.
    static void dropEmpty();
    static std::size_t sharedCount();

private:
    /// Making a page of full size takes longer than a frame.
    enum class Hurry
    {
        No,
        Yes
    };

    static void upload(Texture& texture, Hurry hurry);
    /// Those that wait, in the texture or still in its file (Texture.cpp).
    static Image takePixels(Texture& texture);
    static void release(Texture::Spot& spot);
    /// The covered size may lack half a pixel of the image's.
    static Texture::Spot put(const Image& image, Size covered, TexturePage::Sort sort, Hurry hurry);
};

} // namespace engine
