// Names of the engine layer, for headers that only point at its types.
#pragma once

#include <cstdint>

namespace engine {

template <class T>
class Ref;
template <class T>
class Weak;
class RefCounted;

struct Point;
struct Size;
struct Rect;
struct Color;

class Action;
class Canvas;
class ClassTable;
class ColorLayer;
class Drawable;
class EditBox;
class EditBoxDelegate;
class ImageButton;
class Label;
class Layer;
class ListCell;
class ListDelegate;
class ListSource;
class ListView;
class Menu;
class Node;
class NodeLoader;
class Panel;
class ParticleSystem;
class Picture;
class Player;
class Renderer;
class Scene;
class ScrollView;
class ShaderProgram;
class Texture;
class TileMap;
class Touch;
struct TouchEvent;
class VideoNode;

} // namespace engine
