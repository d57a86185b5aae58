/*
 * Turns canvases into a flat list of coloured quads, later ones over earlier ones. Paint walks the
 * canvases of one camera with a Painting, which takes the stored pieces of each graphic, moves
 * them to the screen, cuts them and tints them. Pieces are drawn anew only when a graphic's
 * content or size has changed. Notes live for a single frame and are added last, in the pass
 * without a camera.
 */
#include "engine/ui/Painter.h"

#include <cfloat>

#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/Quads.h"
#include "engine/ui/Text.h"
#include "engine/ui/Walk.h"

namespace engine {

class Painting : public Visitor {
public:
    explicit Painting(UiList& list) : list(list) {}

    bool WantsFaint() const override { return false; }
    void OnGraphic(Graphic& graphic, const Around& around) override
    {
        if (graphic.colour.a <= 0) return;
        const Vec2 size = graphic.object->Size();
        // Pieces are in the graphic's own space, so moving it or fading what is around it needs no
        // new Draw.
        if (graphic.HasChanged() | (graphic.drawnSize != size)) {
            graphic.drawnSize = size;
            graphic.pieces.clear();
            graphic.Draw(graphic.pieces);
        }

        const Mat4& world = graphic.object->World();
        const Vec2 right = world[0], up = world[1], middle = Vec2(world[3]) - Vec2(0, around.sunk);
        // A held button sinks into its own lip: all of its face moves but the lower edge.
        const float lowest = around.lip > 0 ? 0.01f - size.y * graphic.object->GetRect().pivot.y : -FLT_MAX;
        for (const Piece& piece : graphic.pieces) {
            // A copy, so the stored piece stays as drawn for the next frame.
            UiQuad& quad = list.quads.emplace_back(piece.quad);
            for (Vec2& corner : quad.corners) {
                // Tested while the corner is still in the graphic's own space. With a height of 40
                // and the pivot in the middle, the lower edge at -20 lies below -19.99 and stays.
                const bool b_stays = corner.y < lowest;
                corner = middle + right * corner.x + up * corner.y;
                if (b_stays) corner.y += around.lip;
            }
            if (!Clip(quad, around)) {
                list.quads.pop_back();
                continue;
            }
            quad.look = graphic.look;
            // Such a piece keeps its own colour and is only faded.
            if (piece.b_ownColour) {
                quad.colour.a *= graphic.colour.a * around.alpha;
            } else {
                quad.colour = graphic.colour;
                quad.colour.a *= around.alpha;
            }
        }
    }

    void OnParticles(const ParticleSystem& particles, const Around& around) override
    {
        // Remembers where the new quads begin; a reference might not survive the growth of the
        // list.
        const size_t first = list.quads.size();
        PaintParticles(particles, list);
        for (size_t i = first; i < list.quads.size(); ++i) list.quads[i].colour.a *= around.alpha;
    }

private:
    // False when nothing of it is to be seen. Cutting here spares the display most of its clips.
    bool Clip(UiQuad& quad, const Around& around)
    {
        // The upright box around all four corners, which also holds a turned quad.
        const Vec4 box{
            glm::min(glm::min(quad.corners[0], quad.corners[1]), glm::min(quad.corners[2], quad.corners[3])),
            glm::max(glm::max(quad.corners[0], quad.corners[1]), glm::max(quad.corners[2], quad.corners[3]))};
        if (!Overlap(box, screen)) return false;
        if (!around.b_clipped) return true;

        const Vec4& clip = around.clip;
        if (!Overlap(box, clip)) return false;
        if (box[0] >= clip[0] && box[1] >= clip[1] && box[2] <= clip[2] && box[3] <= clip[3]) return true;
        // An upright quad is cut right here; a turned one needs a clip that the display applies.
        if (IsStraight(quad)) {
            Crop(quad, clip);
            return true;
        }
        // Neighbours with the same area share one entry.
        if (list.clips.empty() || list.clips.back() != clip) list.clips.push_back(clip);
        quad.clip = int(list.clips.size()) - 1;
        return true;
    }

    UiList& list;
    const Vec4 screen{-Screen::Size() / 2.f, Screen::Size() / 2.f};
};

// ---- notes

static std::vector<Note> notes;
static int notesFrame = 0;

void ShowNote(Note note)
{
    // The first note of a frame throws out those of the frame before.
    if (std::exchange(notesFrame, FrameCount()) != FrameCount()) notes.clear();
    notes.push_back(std::move(note));
}

// Old notes stay stored until the next ShowNote, so the frame has to be compared here too.
std::vector<Note> ShownNotes() { return notesFrame == FrameCount() ? notes : std::vector<Note>(); }

static void PaintNotes(UiList& list)
{
    const Vec2 half = Screen::Size() / 2.f;
    for (const Note& note : ShownNotes()) {
        const Writing writing{.text = note.text, .size = note.size, .align = Align::topLeft, .b_literal = true};
        // Areas count from the top left, the canvas from the middle with up positive: on a screen
        // of 800 by 600, a note at 10, 20 has its corner at -390, 280.
        const Vec2 corner = Vec2(-half.x, half.y) + Vec2(note.area[0], -note.area[1]), size{note.area[2], note.area[3]};
        std::vector<Piece> pieces;
        AddGlyphs(LayOut(writing, size), writing, {corner.x, corner.y - size.y, corner.x + size.x, corner.y}, pieces);
        for (const Piece& piece : pieces) {
            list.quads.push_back(piece.quad);
            if (!piece.b_ownColour) list.quads.back().colour = note.colour;
        }
    }
}

void Paint(UiList& list, const Camera* camera)
{
    Painting painting(list);
    for (const Canvas* canvas : CanvasesOf(camera)) Walk(*canvas, painting);
    if (!camera) PaintNotes(list);
}

}  // namespace engine
