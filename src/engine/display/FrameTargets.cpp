#include "engine/display/FrameTargets.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>

#include "engine/drawing/Screen.h"

namespace engine {

using Graphics::RenderTarget;

bool FrameTargets::Fit(Vec2 pixels, PictureQuality wanted)
{
    if (pixels == window && wanted == quality) return false;
    window = pixels;
    quality = wanted;
    framesShown = 0;
    const Vec2 size = glm::min(glm::round(Screen::Size() * Screen::PixelsPerUnit()), window);
    Make(int(size.x), int(size.y), size != window);
    return true;
}

static GLint Ask(GLenum what)
{
    GLint answer = 0;
    glGetIntegerv(what, &answer);
    return answer;
}

// Samples can only be merged into pixels of the same format, and only the driver knows the window's.
static bool CanCopyToWindow(const RenderTarget& target)
{
    while (glGetError() != GL_NO_ERROR) continue;
    target.CopyTo(0, 0, 0, target.width, target.height);
    return glGetError() == GL_NO_ERROR;
}

void FrameTargets::Make(int width, int height, bool b_bars)
{
    // First, so that the new ones can have their memory.
    for (auto* old : {&smooth, &flat, &half}) old->reset();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    format = Ask(GL_ALPHA_BITS) > 0 ? GL_RGBA8 : GL_RGB8;
    auto whole = b_bars ? nullptr : std::make_unique<RenderTarget>(RenderTarget::OfWindow(), width, height);

    if (quality == PictureQuality::full) {
        smooth = std::make_unique<RenderTarget>(width, height, std::min(Ask(GL_MAX_SAMPLES), 4), format);
        flat = whole && CanCopyToWindow(*smooth)
                   ? std::move(whole)
                   : std::make_unique<RenderTarget>(width, height, RenderTarget::texture, format);
    } else {
        smooth = whole ? std::move(whole) : std::make_unique<RenderTarget>(width, height, 0, format);
    }
    if (quality == PictureQuality::half) half = std::make_unique<RenderTarget>((width + 1) / 2, (height + 1) / 2, 0);
}

std::unique_ptr<RenderTarget> FrameTargets::CopyOfMain() const
{
    auto copy = std::make_unique<RenderTarget>(smooth->width, smooth->height, RenderTarget::texture, format);
    smooth->CopyTo(copy->frame, 0, 0, copy->width, copy->height);
    return copy;
}

void FrameTargets::MergeSamples()
{
    if (!flat) return;
    smooth->CopyTo(flat->frame, 0, 0, flat->width, flat->height);
    smooth->ForgetAll();
}

// A software driver keeps the window's pixels and the render targets on the heap, where those of each old size leave
// holes. It lets go of them a frame or two after a resize.
static void CloseHoles()
{
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

void FrameTargets::FillWindow()
{
    // In its middle, with dark bars where its shape is another.
    if (const RenderTarget& from = Finished(); from.frame != 0) {
        const glm::ivec2 corner = (glm::ivec2(window) - glm::ivec2(from.width, from.height)) / 2;
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        from.CopyTo(0, corner.x, corner.y, from.width, from.height);
    }
    if (++framesShown == 10) CloseHoles();
}

}  // namespace engine
