#pragma once

// The names of the platform layer's classes, for headers that only refer to them.
namespace engine {

class Animator;
class AudioSource;
struct BackendError;
class Button;
class Camera;
class Canvas;
class Controller;
class Graphic;
class GridGroup;
class Image;
class InputField;
struct LoginResult;
class Manifest;
class MeshRenderer;
class Mixer;
class Texture;
class RawImage;
class ScrollList;
class Shader;
class Slider;
class Sound;
class Sprite;
class StoreController;
class Text;
struct TitleNews;
class Toggle;

}  // namespace engine
