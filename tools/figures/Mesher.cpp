/*
 * Turns a blueprint into meshes, a solid and a glass one for each piece, each in several sizes.
 * MeshFigure first settles clinging forms on the skin in every piece, since children are shaded by
 * their parents' forms and triangles are shared out by the total area. A PieceMesher then builds
 * hard forms one by one and the soft skin from a distance field, colours them, adds creases and
 * stirs, and joins them with the hard vertices first. All of this happens in the figure's space;
 * only at the end of Make do positions become relative to the piece's pivot.
 */
#include "figures/Mesher.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/figures/FieldMesh.h"
#include "figures/HardMesh.h"
#include "figures/Liveliness.h"

using namespace engine;

namespace figures {

namespace {

constexpr size_t SIZES = std::size(FIGURE_SIZES);

// These sizes are parts of the figure's diagonal.
constexpr float CELL = 1.f / 170;
// These tables are indexed by size, from the finest to the roughest, like FIGURE_SIZES.
constexpr Fineness FINENESS[SIZES] = {{0.0004f, 0.0035f, 0.05f}, {0.0022f, 0, 0.2f}, {0.008f, 0, 1}, {0.02f, 0, 1}};
constexpr float SMALLEST_FORM[SIZES] = {0, 0.012f, 0.035f, 0.045f};
constexpr float SKIN_TOLERANCE[SIZES] = {0.002f, 0.008f, 0.025f, 0.03f};
constexpr float HARD_SPECK_TOLERANCE = 0.008f;   // half a pixel, where the smallest size is first used

Field FieldOf(const Skin& skin) {
    // The field refers to the skin and doesn't copy it, so it must not outlive it.
    return [&skin](const Vector3& point) { return skin.Distance(point); };
}

BoundingBox BoundsOf(const Blueprint::Piece& piece) {
    BoundingBox bounds;
    for (const Form& form : piece.forms) {
        if (form.role == Form::Role::Soft || form.role == Form::Role::Hard) bounds.Include(form.Bounds());
    }
    return bounds;
}

// An eye is a wet bead, half sunk into the skin, with a spark of light; a pupil, too, unless it is all dark.
void OpenEye(Form& eye, const Vector3& outwards, std::vector<Form>& more) {
    // The radius and the middle are read first, because placing the eye below replaces its whole
    // matrix, with any turn or stretch that it had.
    float radius = eye.Thickness();
    Vector3 middle = Vector3(eye.Place()[3]) - outwards * radius * 0.3f;
    Vector3 gaze = glm::normalize(outwards + Vector3(0, 0, 0.45f));
    auto place = [&](Form& form, const Vector3& off, float size) {
        form.SetPlace(glm::scale(glm::translate(Matrix(1), middle + off * radius), Vector3(size * radius)));
    };
    eye.coat.gloss = 0.8f;
    place(eye, Vector3(0), 1);
    if (const Color& iris = eye.coat.color; iris.r + iris.g + iris.b > 0.7f && eye.coat.glow == 0) {
        // The pupil reaches 0.4 + 0.7 = 1.1 radii from the middle, so it shows 0.1 radii in front
        // of the bead. The spark reaches 0.85 + 0.24 = 1.09. Both are copies of the eye, so they
        // still count as eyes.
        place(more.emplace_back(eye), gaze * 0.4f, 0.7f);
        more.back().coat.color = Color::Hex(0x14161c);
    }
    place(more.emplace_back(eye), glm::normalize(gaze + Vector3(0, 0.6f, 0.15f)) * 0.85f, 0.24f);
    more.back().coat = {.color = WHITE, .glow = 0.5f};
}

// Moves what clings onto the skin of the other forms.
void Settle(Blueprint::Piece& piece, float cell) {
    std::vector<Form> firm, more;
    // The skin is built from copies of the forms that don't cling, so clinging forms never settle
    // on each other, and moving them doesn't change the skin.
    std::ranges::copy_if(piece.forms, std::back_inserter(firm), [](const Form& form) { return !form.clings; });
    Skin skin(firm, false);
    for (Form& form : piece.forms) {
        if (!form.clings) continue;
        Vector3 from(form.Place() * Vector4(form.points.empty() ? Vector3(0) : Vector3(form.points[0]), 1));
        Vector3 to = from, outwards(0, 0, 1);
        // Each step goes along the normal by the distance that is left, outwards if the point lies
        // inside. One step is exact only over a flat surface, hence the repeats. With an empty
        // skin the form stays where it is, and an eye looks along z.
        for (int step = 0; step < 6 && !skin.Bounds().IsEmpty(); ++step) {
            outwards = NormalOf(FieldOf(skin), to, cell);
            to -= outwards * skin.Distance(to);
        }
        form.SetPlace(glm::translate(Matrix(1), to - from) * form.Place());
        if (form.isEye) OpenEye(form, outwards, more);
    }
    // The new parts of eyes are added only now, since growing the list inside the loop would
    // invalidate its iterators.
    piece.forms.insert(piece.forms.end(), more.begin(), more.end());
}

Vector3 Warped(std::span<const Warp> warps, const Vector3& point) {
    Vector3 moved(0);
    for (const Warp& warp : warps) {
        Vector3 own(glm::inverse(warp.place) * Vector4(point, 1));
        // In the warp's own space its reach is a ball of radius 1. The share is 1 up to 0.3 from
        // the middle, 0.5 at 0.65 and 0 from 1 on. Each warp looks at the unmoved point, so their
        // order doesn't matter.
        float share = glm::smoothstep(1.f, 0.3f, glm::length(own));
        moved += glm::mat3(warp.place) * (warp.move + own * (warp.scale - 1.f)) * share;
    }
    return point + moved;
}

// The vertices of hard forms come first in the mesh.
BlendShape ShapeOf(const Mesh& mesh, size_t hardVertices, const std::string& name, std::vector<Warp> warps,
                   float step) {
    BlendShape shape{.name = name};
    for (uint32_t i = 0; i < mesh.vertices.size(); ++i) {
        // From here on the vertices belong to the skin, so the warps that spare it are dropped for
        // the rest of the loop. This is why the list is taken by value.
        if (i == hardVertices) std::erase_if(warps, [](const Warp& warp) { return warp.sparesSkin; });
        const Vertex& vertex = mesh.vertices[i];
        Vector3 place = Warped(warps, vertex.position);
        // Only vertices that move are stored, each with its index.
        if (place == vertex.position) continue;
        Vector3 u = glm::normalize(
            glm::cross(vertex.normal, std::abs(vertex.normal.y) < 0.9f ? Vector3(0, 1, 0) : Vector3(1, 0, 0)));
        Vector3 v = glm::cross(vertex.normal, u);
        // u and v lie in the surface, and u × v is the normal. Warping two points a small step
        // away along them shows how the surface tilts. Where the warp flattens them to nothing,
        // the normal is left unchanged.
        Vector3 normal = glm::cross(Warped(warps, vertex.position + u * step) - place,
                                    Warped(warps, vertex.position + v * step) - place);
        float length = glm::length(normal);
        shape.moves.push_back({i, place - vertex.position, length > 0 ? normal / length - vertex.normal : Vector3(0)});
    }
    return shape;
}

void Append(Mesh& whole, const Mesh& part) {
    // The indices go first, because their offset is the number of vertices before the new ones are
    // added.
    for (uint32_t index : part.indices) whole.indices.push_back(index + uint32_t(whole.vertices.size()));
    whole.vertices.insert(whole.vertices.end(), part.vertices.begin(), part.vertices.end());
    whole.stirs.insert(whole.stirs.end(), part.stirs.begin(), part.stirs.end());
}

// Makes either the solid or the glass mesh of one piece.
class PieceMesher {
public:
    PieceMesher(const Blueprint& blueprint, const Blueprint::Piece& piece, bool isGlass, const Liveliness& life,
                float diagonal)
        : piece(piece),
          isGlass(isGlass),
          life(life),
          diagonal(diagonal),
          grain(diagonal / blueprint.detail),
          skin(piece.forms, isGlass),
          solidSkin(piece.forms, false) {
        // A small piece still gets at least 60 cells across its diagonal. With a grain of 1.7 the
        // cell is 0.01 at most, but a skin with a diagonal of 0.3 gets 0.005.
        skin.cell = solidSkin.cell = std::min(grain * CELL, skin.Bounds().Diagonal() / 60);
        // A child can move away, so it darkens nothing of its parent.
        for (const auto* each = &piece; each;
             each = each->parent < 0 ? nullptr : &blueprint.pieces[size_t(each->parent)]) {
            shadingSkins.emplace_back(each->forms, false);
            // Only opaque hard forms that don't glow and are no eyes darken what is near them. The
            // pointers lead into the blueprint, so its forms must stay put while this object
            // lives.
            for (const Form& form : each->forms) {
                if (form.role == Form::Role::Hard && form.coat.opacity == 1 && form.coat.glow == 0 && !form.isEye)
                    shadingForms.push_back(&form);
            }
        }
    }

    // `share` is its part of the figure's triangles.
    std::shared_ptr<const Mesh> Make(float share) {
        // The field is meshed and coated once. Every size then thins the skin of the size before
        // it, so the sizes must be made from fine to rough.
        Mesh skinMesh = MeshOfField(FieldOf(skin), skin.Bounds(), skin.cell);
        CoatSkin(skinMesh);
        std::array<Mesh, SIZES> sizes;
        size_t hardVertices = 0;
        for (size_t size = 0; size < SIZES; ++size) {
            Mesh& mesh = sizes[size];
            float triangles = float(FIGURE_SIZES[size].triangles) * share * (size == 0 ? diagonal / grain : 1);
            // The smallest size is thinned where it makes no difference: of rougher forms, a dome would be a hexagon.
            bool isThinned = size == SIZES - 1;
            // An infinite wish accepts the first attempt, so the smallest size isn't built more
            // roughly but thinned below, to half of its triangles.
            AddHardForms(mesh, size, isThinned ? INFINITY : triangles);
            if (isThinned && float(mesh.indices.size() / 3) > triangles / 2) {
                mesh.MarkChanged();
                mesh = Simplified(mesh, size_t(triangles / 2), HARD_SPECK_TOLERANCE * diagonal);
            }
            // Taken between the hard forms and the skin, this count is the border that ShapeOf
            // needs.
            if (size == 0) hardVertices = mesh.vertices.size();
            // The skin gets what the hard forms leave, but at least 60 percent: of 1000 triangles
            // with 700 in hard forms, it gets 600 and not 300.
            triangles = std::max(triangles - float(mesh.indices.size() / 3), triangles * 0.6f);
            skinMesh = Simplified(skinMesh, size_t(std::max(triangles, 24.f)), SKIN_TOLERANCE[size] * diagonal);
            // This runs once, on the finest skin, and the rougher skins are made from the result.
            // A second run would append a second set of stirs.
            if (size == 0) Finish(skinMesh, nullptr, 1);
            Append(mesh, skinMesh);
        }
        for (const auto& [name, warps] : piece.shapes)
            sizes[0].blendShapes.push_back(ShapeOf(sizes[0], hardVertices, name, warps, grain * CELL));
        // Fewer digits make a much smaller file. The steps are far below a pixel, and below a shade of light.
        float step = std::exp2(std::floor(std::log2(grain / 16384)));
        // This comes after the blend shapes, since warps and stirs are worked out in the figure's
        // space. The step is a power of two: a grain of 2 or 3 gives 1/8192 both times.
        for (Mesh& mesh : sizes) {
            for (Vertex& vertex : mesh.vertices) {
                vertex.position = glm::round((vertex.position - piece.pivot) / step) * step;
                vertex.normal = glm::round(vertex.normal * 256.f) / 256.f;
            }
        }
        return ChainSizes(std::move(sizes), diagonal);
    }

private:
    static void PutCoat(Vertex& vertex, const Skin::Shares& coats, float edge) {
        Vector3 color(0), finish(0);
        for (auto [form, share] : coats) {
            Color own = form->ColorAt(vertex.position, vertex.normal, edge);
            color += Vector3(own.r, own.g, own.b) * share;
            finish += Vector3(form->coat.opacity, form->coat.glow, form->coat.gloss) * share;
        }
        vertex.color = Color{color.r, color.g, color.b, finish.x}.Packed();
        // The first channel stays 0 here, because Finish later puts the crease into that byte with
        // a bitwise or.
        vertex.finish = Color{0, finish.y, finish.z, 0}.Packed();
    }

    float OpacityAt(const Vector3& point) {
        if (!isGlass) return 1;
        skin.FindShares(point, Skin::By::Flesh, shares);
        float opacity = 0;
        for (auto [form, share] : shares) opacity += form->coat.opacity * share;
        return opacity;
    }

    void CoatSkin(Mesh& mesh) {
        for (Vertex& vertex : mesh.vertices) {
            skin.FindShares(vertex.position, Skin::By::Coat, shares);
            // The coat must be put on before OpacityAt is called, which fills the same `shares`
            // again for glass.
            PutCoat(vertex, shares, skin.cell * 0.8f);
            // Paint and cuts don't change how far one sees through it.
            vertex.color = (vertex.color & 0xffffff) | Color{0, 0, 0, OpacityAt(vertex.position)}.Packed();
        }
    }

    bool IsShown(const Form& form, size_t size) const {
        // This holds for an eye that doesn't glow and for a glowing form that is no eye, but not
        // for the glowing spark in an eye. Such forms are kept down to 0.4 of the usual smallest
        // size: where others need 0.035 of the diagonal, they need 0.014.
        bool catchesTheEye = form.isEye != (form.coat.glow > 0);
        return form.role == Form::Role::Hard && (form.coat.opacity < 1) == isGlass &&
               form.Bounds().Diagonal() >= SMALLEST_FORM[size] * diagonal * (catchesTheEye ? 0.4f : 1);
    }

    static Fineness FinenessFor(const Form& form, Fineness fineness) {
        using enum Coat::Pattern::Kind;
        if (form.isEye) fineness.tolerance /= 2;
        // Patterns are coloured at the vertices, so one that isn't a tip or a belly needs edges a
        // quarter as long. Several such patterns don't shorten them further.
        for (const Coat::Pattern& pattern : form.coat.patterns) {
            if (pattern.kind != Tip && pattern.kind != Belly)
                return {fineness.tolerance, fineness.bevel, fineness.longestEdge / 4};
        }
        return fineness;
    }

    // Many forms are built more roughly, to come near to the triangles that are wanted.
    void AddHardForms(Mesh& whole, size_t size, float wanted) {
        Fineness fineness{FINENESS[size].tolerance * grain, FINENESS[size].bevel * grain,
                          FINENESS[size].longestEdge * grain};
        std::vector<std::pair<const Form*, Mesh>> meshes;
        // The second attempt has 1.8 times the tolerance and the third 3.24 times. With 1000
        // triangles wanted, anything below 1300 is accepted; the third attempt is kept whatever
        // its count.
        for (int attempt = 0; attempt < 3; ++attempt) {
            if (attempt > 0) fineness = {fineness.tolerance * 1.8f, fineness.bevel, fineness.longestEdge * 1.7f};
            meshes.clear();
            size_t triangles = 0;
            for (const Form& form : piece.forms) {
                if (!IsShown(form, size)) continue;
                triangles += meshes.emplace_back(&form, MeshOfHardForm(form, FinenessFor(form, fineness)))
                                 .second.indices.size() /
                             3;
            }
            if (float(triangles) < wanted * 1.3f) break;
        }
        for (auto& [form, mesh] : meshes) {
            // `fineness` still has the values of the attempt that was kept, so the width passed
            // for colour edges fits the edges of these meshes.
            for (Vertex& vertex : mesh.vertices)
                PutCoat(vertex, {{form, 1.f}}, FinenessFor(*form, fineness).longestEdge / 2);
            // With few vertices, the darkness of one corner would spread over a whole face.
            constexpr float CREASES[SIZES] = {1, 0.65f, 0.35f, 0.2f};
            Finish(mesh, form, form->isEye ? 0 : CREASES[size]);
            Append(whole, mesh);
        }
    }

    // Adds creases and life. A hard form that is no limb moves with the skin that it sits on.
    void Finish(Mesh& mesh, const Form* hard, float creases) {
        bool isOwnLimb = hard && hard->mover >= 0;
        if (hard && !isOwnLimb) {
            Vector3 root = hard->points.empty() ? hard->Bounds().Center()
                                                : Vector3(hard->Place() * Vector4(Vector3(hard->points[0]), 1));
            // The shares are found once, at the form's root, so the whole form follows the same
            // limbs. The solid skin is asked even for glass. A form more than two thicknesses away
            // from it follows no limb, only the gaits and the body.
            solidSkin.FindShares(root, Skin::By::Flesh, shares);
            if (solidSkin.Distance(root) > hard->Thickness() * 2) shares.clear();
        }
        if (isOwnLimb) shares = {{hard, 1.f}};
        for (Vertex& vertex : mesh.vertices) {
            // Both factors are at most 1, so the value fits into the lowest byte. It comes before
            // the check for life, because a figure without life has creases too, but no stirs.
            if (!isGlass && creases > 0) vertex.finish |= uint32_t(CreaseAt(vertex) * creases * 255);
            if (!life.IsAlive()) continue;
            if (!hard) skin.FindShares(vertex.position, Skin::By::Flesh, shares);
            mesh.stirs.push_back(life.StirAt(vertex.position, shares));
        }
    }

    // How dark a crease is at a vertex, from 0 to 1. It looks from some places above the vertex whether other things
    // are nearer than the vertex itself. The places lean to all sides, so that things which only stand beside the
    // vertex count, too.
    float CreaseAt(const Vertex& vertex) const {
        constexpr int LOOKS = 6;
        Vector3 u = glm::normalize(glm::cross(vertex.normal, Vector3(0.01f, 0.9f, 0.43f)) + 1e-6f),
                v = glm::cross(vertex.normal, u);
        float hidden = 0;
        for (int i = 0; i < LOOKS; ++i) {
            // The looks reach from 0.008 to 0.053 of the diagonal above the vertex, each turned
            // 2.4 radians from the last, so that they spread around the normal.
            float height = diagonal * (0.008f + 0.009f * float(i)), angle = float(i) * 2.4f;
            Vector3 place =
                vertex.position + (vertex.normal + (u * std::cos(angle) + v * std::sin(angle)) * 0.15f) * height;
            // Open space leaves `free` at the full height and hides nothing, and so does the
            // vertex's own flat face. With a height of 0.02 and something 0.015 away, a quarter is
            // hidden. Inside a form the distance is negative, and the cap at 1 holds.
            float free = height;
            for (const Skin& each : shadingSkins) free = std::min(free, each.Distance(place));
            for (const Form* form : shadingForms) {
                // A form beyond the nearest thing so far can't lower `free`, so its distance isn't
                // worked out.
                if (!form->IsBeyond(place, free)) free = std::min(free, form->Distance(place));
            }
            hidden += std::min(1 - free / height, 1.f);
        }
        return std::min(hidden / LOOKS * 1.1f, 1.f);
    }

    const Blueprint::Piece& piece;
    bool isGlass;
    const Liveliness& life;
    float diagonal, grain;   // the figure's diagonal; `grain` is shorter for a figure with more detail
    Skin skin, solidSkin;
    std::vector<Skin> shadingSkins;
    std::vector<const Form*> shadingForms;
    // Working space that the methods overwrite. Finish keeps one value in it through its whole
    // loop for a hard form, so nothing called there may refill it.
    Skin::Shares shares;
};

// About how much surface the solid and the glass forms of a piece have.
Vector2 AreasOf(const Blueprint::Piece& piece) {
    BoundingBox bounds[2];
    for (const Form& form : piece.forms) {
        // The index is 0 for solid and 1 for glass, the same order in which MeshFigure reads the
        // result.
        if (form.role == Form::Role::Soft || form.role == Form::Role::Hard)
            bounds[form.coat.opacity < 1].Include(form.Bounds());
    }
    return {std::pow(bounds[0].Diagonal(), 2), std::pow(bounds[1].Diagonal(), 2)};
}

}   // namespace

FigureData MeshFigure(Blueprint blueprint) {
    BoundingBox whole;
    for (const Blueprint::Piece& piece : blueprint.pieces) whole.Include(BoundsOf(piece));
    // The tiny start keeps the division by the area valid when no piece is shown.
    float area = 1e-12f;
    for (Blueprint::Piece& piece : blueprint.pieces) {
        Settle(piece, whole.Diagonal() * CELL);
        // Hidden pieces aren't counted, so they take nothing from the others. With shown areas of
        // 3 and 1 the shares are 0.75 and 0.25, and a hidden piece of 2 gets 0.5 on top. The cap
        // at 1 is for hidden pieces larger than all that is shown.
        if (!piece.isHidden) area += AreasOf(piece).x + AreasOf(piece).y;
    }

    Liveliness life(blueprint, whole);
    FigureData figure{.tempo = blueprint.tempo,
                      .pace = blueprint.pace.value_or(life.OnlyWalks() ? 0 : 1),
                      .portrait = blueprint.portrait};
    std::vector<bool> isShown;
    for (const Blueprint::Piece& piece : blueprint.pieces) {
        auto make = [&](bool isGlass) {
            return PieceMesher(blueprint, piece, isGlass, life, whole.Diagonal())
                .Make(std::min(AreasOf(piece)[isGlass] / area, 1.f));
        };
        auto& made =
            figure.pieces.emplace_back(piece.name, piece.parent, piece.pivot, piece.isHidden, make(false), make(true));
        // A piece under a hidden parent is hidden too, at any depth. This reads the parent's
        // entry, so parents must come before their children in the blueprint.
        isShown.push_back(!piece.isHidden && (piece.parent < 0 || isShown[size_t(piece.parent)]));
        for (const Mesh* mesh : {made.solid.get(), made.glass.get()}) {
            if (!mesh || !isShown.back()) continue;
            // The vertices are relative to the pivot by now, so it is added back to get bounds in
            // the figure's space.
            for (const Vertex& vertex : mesh->vertices) figure.bounds.Include(vertex.position + piece.pivot);
        }
    }
    return figure;
}

}   // namespace figures
