/*
 * Turns the bytes of a glTF model, text or binary, into a Model: materials, a template tree of
 * objects, shapes with their renderers, and clips. Model::Load has the library parse the bytes,
 * then GltfReader walks through the parsed file once. Points, corners, poses and keys all come
 * through Numbers, which checks their byte ranges and makes floats of whatever type is stored; the
 * turn into our space follows right after. Failures are thrown from wherever they are found, and
 * Load wraps them into one error that names the model.
 */
#include "platform/render/image_decoding.h"
#include "platform/render/material.h"
#include "platform/render/window.h"
#include "platform/scene/numbers.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation_clip.h"
#include "platform/stage/gltf_library.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/model.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/template/json_depth.h"

// The file's space has x to the other side, and pictures begin at the top. Turning x over is all it takes: what faces
// the viewer still does.
static glm::vec3 FromFile(const glm::vec3& v) {
    return {-v.x, v.y, v.z};
}
static glm::quat FromFile(const glm::quat& q) {
    // Mirroring x keeps a turn about x and reverses those about y and z. A quarter turn about y
    // that took +z to +x in the file has to take +z to -x here.
    return glm::quat(q.w, q.x, -q.y, -q.z);
}
static glm::mat4 FromFile(glm::mat4 m) {
    // The same as mirroring before and after the matrix: entries with just one index at 0 change
    // sign, among them m[3][0], the x of the translation. m[0][0] would change twice and stays.
    for (int i = 1; i < 4; ++i) m[0][i] = -m[0][i], m[i][0] = -m[i][0];
    return m;
}

// Fills one model from one parsed file. It holds references to both, so they have to outlive it,
// and its counters and its list of objects are meant for a single Read.
class GltfReader {
public:
    GltfReader(Model& model, const tinygltf::Model& file) : m_model(model), m_file(file) {}

    void Read() {
        // The order matters: meshes pick from the finished materials, and both meshes and
        // animations look up objects by node number. The whole tree has to stand before the first
        // mesh, since a skin may name a node that comes later.
        ReadMaterials();
        ReadNodes();
        for (size_t i = 0; i < m_file.nodes.size(); ++i) ReadMesh(i);
        for (const tinygltf::Animation& animation : m_file.animations) ReadAnimation(animation);
    }

private:
    template <class T>
    static const T& At(const std::vector<T>& list, int index, const char* what) {
        // The test for negative numbers comes first, because the cast would make huge ones of
        // them. The library uses -1 for a reference that isn't there, so a required one that is
        // missing ends here too.
        if (index < 0 || size_t(index) >= list.size())
            throw Error(fmt::format("it names {} {} of {}", what, index, list.size()));
        return list[size_t(index)];
    }

    // An accessor's numbers, `width` for each element, whatever they are stored as.
    std::vector<float> Numbers(int index, int width) const {
        const tinygltf::Accessor& accessor = At(m_file.accessors, index, "numbers");
        int count = tinygltf::GetNumComponentsInType(uint32_t(accessor.type));
        int size = tinygltf::GetComponentSizeInBytes(uint32_t(accessor.componentType));
        if (count != width || size <= 0) throw Error("some numbers have another shape than they should");
        if (accessor.sparse.isSparse) throw Error("it has sparse numbers, which aren't supported");
        if (accessor.bufferView < 0) throw Error("some numbers have no bytes behind them");
        const tinygltf::BufferView& view = At(m_file.bufferViews, accessor.bufferView, "stretch of bytes");
        const std::vector<unsigned char>& bytes = At(m_file.buffers, view.buffer, "buffer").data;

        // A view without a stride has its elements packed tightly: three floats then lie 12 bytes
        // apart.
        size_t element = size_t(width) * size_t(size), stride = view.byteStride ? view.byteStride : element;
        size_t length = view.byteLength, start = view.byteOffset, offset = accessor.byteOffset, n = accessor.count;
        // Written with subtractions, each made possible by the test before it, as sums of numbers
        // from the file could wrap round. Elements of 12 bytes with a stride of 16 in a view of 60
        // bytes: (60 - 0 - 12) / 16 = 3, so n may be 4 at most, and the last one ends exactly at
        // byte 60.
        if (start > bytes.size() || length > bytes.size() - start || offset > length || stride < element ||
            (n && (element > length - offset || n - 1 > (length - offset - element) / stride)))
            throw Error("it ends before its numbers do");
        // Counted before the list is allocated, so that a model over the limit fails without
        // taking the memory.
        std::vector<float> numbers(CheckedCount(n, width));
        const unsigned char* from = bytes.data() + start + offset;
        for (size_t i = 0; i < n; ++i)
            for (size_t k = 0; k < size_t(width); ++k)
                numbers[i * size_t(width) + k] =
                    Number(from + i * stride + k * size_t(size), accessor.componentType, accessor.normalized);
        return numbers;
    }

    // Counted over the whole model: the same few bytes can be named again and again.
    size_t CheckedCount(size_t count, int width) const {
        m_numbersRead += count * size_t(width);
        // The sum runs over all accessors, once for each time they are read. Positions alone could
        // reach about 6.6 million points, at three numbers a point.
        if (m_numbersRead > 20'000'000) throw Error("it has more numbers than any model");
        return count * size_t(width);
    }

    static float Number(const unsigned char* from, int type, bool isFraction) {
        // The argument is there for its type alone. Its bytes are copied because nothing says that
        // they are aligned. A fraction is divided by the largest value of the type, so the byte
        // 255 gives 1; a signed -128 would give -128 / 127, a little below -1, and is raised to
        // -1.
        auto read = [from, isFraction](auto value) {
            std::memcpy(&value, from, sizeof value);
            return isFraction ? std::max(float(value) / float(std::numeric_limits<decltype(value)>::max()), -1.f)
                              : float(value);
        };
        switch (type) {
            case TINYGLTF_COMPONENT_TYPE_BYTE:
                return read(int8_t());
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                return read(uint8_t());
            case TINYGLTF_COMPONENT_TYPE_SHORT:
                return read(int16_t());
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                return read(uint16_t());
            // Floats hold whole numbers exactly up to 16,777,216. That is enough for corners, as
            // the limit in CheckedCount allows fewer points than that.
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
                return read(uint32_t());
            case TINYGLTF_COMPONENT_TYPE_FLOAT: {
                float value;
                std::memcpy(&value, from, sizeof value);
                // Infinity and NaN are stopped here, so the code that compares or normalizes these
                // numbers later needn't expect them in its input.
                if (!std::isfinite(value)) throw Error("some numbers are none");
                return value;
            }
            default:
                throw Error("some numbers are of an unknown kind");
        }
    }

    template <class T, int WIDTH, class Convert>
    std::vector<T> Vectors(int accessor, Convert convert) const {
        // Numbers refuses an accessor of another width, so the list divides evenly and convert may
        // read WIDTH floats from the pointer it gets.
        std::vector<float> numbers = Numbers(accessor, WIDTH);
        std::vector<T> result(numbers.size() / WIDTH);
        for (size_t i = 0; i < result.size(); ++i) result[i] = convert(&numbers[i * WIDTH]);
        return result;
    }

    static glm::vec3 Point(const float* n) { return FromFile(glm::vec3(n[0], n[1], n[2])); }

    // Materials.

    std::shared_ptr<Texture> TextureOf(int index) {
        // Without a window there is no device to hold textures. The model still loads, with
        // materials that have neither shader nor picture.
        if (index < 0 || !Window::Current()) return nullptr;
        const tinygltf::Texture& texture = At(m_file.textures, index, "texture");
        // A reference into the map, so the assignment below also fills the entry, and materials
        // that name the same texture share it.
        std::shared_ptr<Texture>& known = m_textures[index];
        if (known) return known;
        const tinygltf::Image& image = At(m_file.images, texture.source, "picture");
        const tinygltf::BufferView& view = At(m_file.bufferViews, image.bufferView, "stretch of bytes");
        const std::vector<unsigned char>& bytes = At(m_file.buffers, view.buffer, "buffer").data;
        if (view.byteOffset > bytes.size() || view.byteLength > bytes.size() - view.byteOffset)
            throw Error("it ends before its pictures do");
        // The picture is decoded here from its stretch of bytes, since the loader given to the
        // library in Load leaves it alone.
        known = Texture::FromPicture({bytes.data() + view.byteOffset, view.byteLength},
                                     image.name.empty() ? m_model.Name() : image.name);
        // Widened before the multiplication: 50000 by 50000 pixels are already more than an int
        // holds.
        m_pixelsRead += int64_t(known->Width()) * known->Height();
        if (m_pixelsRead > 2 * ImageDecoding::MOST_PIXELS) throw Error("it has more pictures than any model");
        // Set for all textures alike; the file's own sampler settings aren't read.
        known->SetWrap(Texture::Wrap::Repeat);
        return known;
    }

    // A shader named in the extras wins. Otherwise blending and double-sidedness choose one of
    // four; an alpha mode of MASK is treated like OPAQUE.
    static std::string ShaderOf(const tinygltf::Material& material) {
        if (material.extras.Has("shader") && material.extras.Get("shader").IsString())
            return material.extras.Get("shader").Get<std::string>();
        if (material.alphaMode == "BLEND")
            return material.doubleSided ? "Unlit/Transparent Color 2 side" : "Unlit/Transparent Color";
        return material.doubleSided ? "Unlit/Texture2side" : "Unlit/Texture";
    }

    void ReadMaterials() {
        for (const tinygltf::Material& from : m_file.materials) {
            // A material is made even without a shader, so that the list keeps the numbering of
            // the file, by which meshes refer to it.
            std::shared_ptr<Shader> shader = Window::Current() ? Shader::Find(ShaderOf(from)) : nullptr;
            auto material = std::make_shared<Material>(std::move(shader), from.name);
            const std::vector<double>& color = from.pbrMetallicRoughness.baseColorFactor;
            if (color.size() == 4)
                material->Set("_Color", Color{float(color[0]), float(color[1]), float(color[2]), float(color[3])});
            if (auto texture = TextureOf(from.pbrMetallicRoughness.baseColorTexture.index))
                material->SetMainTexture(texture);
            // Extras come last and so replace what was set before: a "_Color" among them wins over
            // the base colour.
            if (from.extras.IsObject())
                for (const std::string& key : from.extras.Keys()) ReadExtra(*material, key, from.extras.Get(key));
            m_model.m_materials.push_back(std::move(material));
        }
    }

    // Takes over "queue" and the keys that begin with an underscore; other keys are passed over.
    // An array becomes four numbers: [1, 2] gives (1, 2, 0, 0), a fifth entry is dropped, and an
    // entry that is no number counts as 0.
    static void ReadExtra(Material& material, const std::string& key, const tinygltf::Value& value) {
        if (key == "queue" && value.IsNumber()) material.SetRenderQueue(ToInt(value.GetNumberAsDouble()));
        if (!key.starts_with('_')) return;
        if (value.IsNumber()) material.Set(key, float(value.GetNumberAsDouble()));
        if (!value.IsArray()) return;
        glm::vec4 numbers(0);
        for (int i = 0; i < std::min(int(value.ArrayLen()), 4); ++i)
            if (value.Get(i).IsNumber()) numbers[i] = float(value.Get(i).GetNumberAsDouble());
        material.Set(key, numbers);
    }

    // The tree of objects.

    void ReadNodes() {
        // One place for each node, by its number; null means that MakeObject hasn't reached it.
        m_objects.resize(m_file.nodes.size());
        std::vector<bool> isChild(m_file.nodes.size());
        for (const tinygltf::Node& node : m_file.nodes)
            for (int child : node.children) {
                At(m_file.nodes, child, "node");
                // Also catches a node that lists the same child twice. With one parent at most for
                // each node, the walk down from the roots can't come to a node again or run in a
                // circle.
                if (isChild[size_t(child)]) throw Error("a node hangs below two others");
                isChild[size_t(child)] = true;
            }
        for (size_t i = 0; i < m_file.nodes.size(); ++i)
            if (!isChild[i]) MakeObject(i, m_model.Template(), 0);
        // What is nobody's root and was never reached hangs below itself.
        if (std::ranges::count(m_objects, nullptr)) throw Error("some nodes hang below themselves");
    }

    void MakeObject(size_t index, SceneObject& parent, int depth) {
        // The walk calls itself for each level, so the limit bounds the stack it takes. A root has
        // depth 0.
        if (depth > 200) throw Error("its nodes hang too deep");
        const tinygltf::Node& node = m_file.nodes[index];
        // Clips find their objects by paths of names, so a node without a name gets one from its
        // number.
        std::string name = node.name.empty() ? fmt::format("Node {}", index) : node.name;
        SceneObject& object = Scene::CreateTemplate(name, &parent);
        m_objects[index] = &object;
        glm::vec3 position(0), scale(1);
        glm::quat rotation(1, 0, 0, 0);
        // Takes the matrix apart while still in the file's space; the turn to ours follows below
        // for both ways of writing a place.
        if (node.matrix.size() == 16) {
            glm::mat4 matrix;
            for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = float(node.matrix[size_t(i)]);
            // The lengths of the columns are the scale, but a length has lost its sign.
            for (int i = 0; i < 3; ++i) scale[i] = glm::length(glm::vec3(matrix[i]));
            // A negative determinant means a mirrored node, and x takes the sign whichever axis
            // was mirrored. For a diagonal of (2, -3, 1) the scale becomes (-2, 3, 1) and the turn
            // a half one about z, which together give the same matrix.
            if (glm::determinant(glm::mat3(matrix)) < 0) scale.x = -scale.x;
            glm::mat3 turn(glm::vec3(matrix[0]) / scale.x, glm::vec3(matrix[1]) / scale.y,
                           glm::vec3(matrix[2]) / scale.z);
            // With a scale of 0 the division above gives no usable turn, so the node keeps the one
            // that turns nothing.
            if (scale.x * scale.y * scale.z != 0) rotation = glm::normalize(glm::quat_cast(turn));
            position = glm::vec3(matrix[3]);
        }
        auto number = [](const std::vector<double>& list, size_t i) { return float(list[i]); };
        // Parts that are written out singly replace what the matrix gave.
        if (const auto& t = node.translation; t.size() == 3) position = {number(t, 0), number(t, 1), number(t, 2)};
        if (const auto& s = node.scale; s.size() == 3) scale = {number(s, 0), number(s, 1), number(s, 2)};
        // The file puts w last, glm's constructor takes it first.
        if (const auto& r = node.rotation; r.size() == 4)
            rotation = glm::quat(number(r, 3), number(r, 0), number(r, 1), number(r, 2));
        // The scale stays as it is: mirroring x before and after a scale along the axes cancels
        // out.
        object.SetLocalPlace(FromFile(position), FromFile(rotation), scale);
        for (int child : node.children) MakeObject(size_t(child), object, depth + 1);
    }

    // Meshes.

    void ReadMesh(size_t index) {
        const tinygltf::Node& node = m_file.nodes[index];
        if (node.mesh < 0) return;
        // Called for its check alone, since ReadShape takes the mesh by its number without another
        // one.
        At(m_file.meshes, node.mesh, "mesh");
        SceneObject& object = *m_objects[index];
        Renderer::MaterialList materials;
        // Nodes that share a mesh still get a shape each, because the name and the skin come from
        // the node.
        std::shared_ptr<Geometry> shape = ReadShape(node, object.Name(), materials);
        m_model.m_shapes.push_back(shape);
        if (node.skin < 0) {
            MeshRenderer& renderer = object.Add<MeshRenderer>();
            renderer.SetShape(shape);
            renderer.SetSharedMaterials(std::move(materials));
            return;
        }
        const tinygltf::Skin& skin = At(m_file.skins, node.skin, "skin");
        SkinnedRenderer& renderer = object.Add<SkinnedRenderer>();
        renderer.SetShape(shape);
        renderer.SetSharedMaterials(std::move(materials));
        std::vector<Ref<SceneObject>> bones;
        // The order of the joints has to be kept: the influences of the points and the bind poses
        // both count by it.
        for (int joint : skin.joints) bones.push_back(At(m_objects, joint, "bone"));
        // A skin that names no skeleton has its first joint as the root bone. This is settled
        // before the list of bones is moved away.
        if (skin.skeleton >= 0)
            renderer.SetRootBone(At(m_objects, skin.skeleton, "root bone"));
        else if (!bones.empty())
            renderer.SetRootBone(bones[0]);
        renderer.SetBones(std::move(bones));
    }

    // The pieces of a mesh, one for each material, become one list of points with parts.
    std::shared_ptr<Geometry> ReadShape(const tinygltf::Node& node, const std::string& name,
                                        Renderer::MaterialList& materials) {
        std::vector<glm::vec3> positions, normals;
        std::vector<Color> colors;
        std::vector<glm::vec2> uvs, uvs2;
        std::vector<Geometry::Influence> influences;
        std::vector<uint32_t> corners;
        std::vector<Geometry::Part> parts;
        for (const tinygltf::Primitive& piece : m_file.meshes[size_t(node.mesh)].primitives) {
            // Points, lines, strips and fans are left out, together with their part and material.
            // A mode of -1 wasn't given and means triangles.
            if (piece.mode != TINYGLTF_MODE_TRIANGLES && piece.mode != -1) continue;
            // -1 stands for a missing attribute. For the optional ones it is tested; for POSITION,
            // or for WEIGHTS_0 beside joints, it goes on to Numbers and ends in an error.
            auto find = [&piece](const char* part) {
                auto found = piece.attributes.find(part);
                return found == piece.attributes.end() ? -1 : found->second;
            };
            // Every list must be as long as the positions: a piece that lacks one gets its share of what is usual.
            size_t first = positions.size();
            // Fills up the share of earlier pieces, adds this one's values and fills up to the
            // positions. If a first piece has 4 points without normals and a second has 3 with
            // them, the list gets 4 usual normals and then the 3 real ones.
            auto append = [first, &positions](auto& list, auto values, const auto& usual) {
                size_t count = positions.size() - first;
                if (!values.empty() && values.size() != count) throw Error("its points have parts of different number");
                list.resize(first, usual);
                list.insert(list.end(), values.begin(), values.end());
                list.resize(positions.size(), usual);
            };
            std::vector<glm::vec3> points = Vectors<glm::vec3, 3>(find("POSITION"), &Point);
            // Has to come before the other attributes, as append takes the number of points in
            // this piece from the positions.
            positions.insert(positions.end(), points.begin(), points.end());
            if (int list = find("NORMAL"); list >= 0)
                append(normals, Vectors<glm::vec3, 3>(list, &Point), glm::vec3(0, 1, 0));
            // Turned over because pictures here begin at the bottom: 0.25 from the top becomes
            // 0.75.
            auto picture = [](const float* n) { return glm::vec2(n[0], 1 - n[1]); };
            if (int list = find("TEXCOORD_0"); list >= 0)
                append(uvs, Vectors<glm::vec2, 2>(list, picture), glm::vec2(0));
            if (int list = find("TEXCOORD_1"); list >= 0)
                append(uvs2, Vectors<glm::vec2, 2>(list, picture), glm::vec2(0));
            if (int list = find("COLOR_0"); list >= 0) append(colors, ReadColors(list), Color());
            // Without a skin there are no bones to follow, and joints are ignored. In a skinned
            // mesh, the points of a piece without joints follow bone 0 with full weight.
            if (int list = find("JOINTS_0"); list >= 0 && node.skin >= 0)
                append(influences, ReadInfluences(list, find("WEIGHTS_0")), Geometry::Influence());

            std::vector<uint32_t> triangles = ReadCorners(piece.indices, points.size());
            parts.push_back({corners.size(), triangles.size()});
            // A piece counts its corners from its own first point: corner 2 of a piece that begins
            // at point 4 is point 6 of the whole.
            for (uint32_t corner : triangles) corners.push_back(uint32_t(first) + corner);
            // Added in step with the parts, so that part and material of the same number belong
            // together. A piece without a material puts null there to keep the count.
            materials.push_back(piece.material < 0 ? nullptr : At(m_model.m_materials, piece.material, "material"));
        }
        // Lists that some piece brought may still lack the share of later pieces. Lists that no
        // piece brought stay empty, which a Geometry takes as absent.
        auto complete = [&positions](auto& list) {
            if (!list.empty()) list.resize(positions.size());
        };
        complete(normals), complete(uvs), complete(uvs2), complete(colors), complete(influences);

        auto shape = std::make_shared<Geometry>(name);
        shape->SetPositions(std::move(positions));
        shape->SetNormals(std::move(normals));
        shape->SetColors(std::move(colors));
        shape->SetUvs(std::move(uvs));
        shape->SetUvs2(std::move(uvs2));
        shape->SetTriangles(std::move(corners), std::move(parts));
        if (node.skin >= 0) shape->SetSkin(std::move(influences), ReadBindPoses(node.skin));
        return shape;
    }

    std::vector<Color> ReadColors(int accessor) const {
        // Colours of three numbers are opaque. Any other width than three or four fails in
        // Numbers.
        bool hasAlpha = At(m_file.accessors, accessor, "colours").type == TINYGLTF_TYPE_VEC4;
        if (hasAlpha) return Vectors<Color, 4>(accessor, [](const float* n) { return Color{n[0], n[1], n[2], n[3]}; });
        return Vectors<Color, 3>(accessor, [](const float* n) { return Color{n[0], n[1], n[2], 1}; });
    }

    std::vector<Geometry::Influence> ReadInfluences(int joints, int weights) const {
        auto result = Vectors<Geometry::Influence, 4>(joints, [](const float* n) {
            Geometry::Influence influence;
            // The clamp keeps the cast within its range. Whether such a bone exists is checked in
            // SetSkin, against the number of bind poses.
            for (size_t i = 0; i < 4; ++i) influence.bones[i] = uint16_t(std::clamp(n[i], 0.f, 65535.f));
            return influence;
        });
        std::vector<float> numbers = Numbers(weights, 4);
        // Joints and weights are separate accessors, so nothing but this test makes sure that both
        // speak of the same points.
        if (numbers.size() != result.size() * 4) throw Error("its points have parts of different number");
        for (size_t i = 0; i < result.size(); ++i)
            result[i].weights = {numbers[i * 4], numbers[i * 4 + 1], numbers[i * 4 + 2], numbers[i * 4 + 3]};
        return result;
    }

    std::vector<uint32_t> ReadCorners(int accessor, size_t pointCount) const {
        std::vector<uint32_t> corners;
        // Without indices, each three points in a row are a triangle.
        if (accessor < 0) {
            for (size_t i = 0; i < pointCount; ++i) corners.push_back(uint32_t(i));
        } else {
            for (float number : Numbers(accessor, 1)) corners.push_back(uint32_t(std::max(number, 0.f)));
        }
        // Drops an unfinished triangle at the end: of 8 corners 6 stay. The swap below relies on
        // it when it reaches two corners ahead.
        corners.resize(corners.size() / 3 * 3);
        // Checked against the points of this piece; against the whole list, a wrong corner could
        // land in the points of another piece.
        for (uint32_t corner : corners)
            if (corner >= pointCount) throw Error(fmt::format("a triangle names point {} of {}", corner, pointCount));
        // Turned over with x, and our fronts go round the other way: the order on the screen has to change.
        for (size_t i = 0; i < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
        return corners;
    }

    std::vector<glm::mat4> ReadBindPoses(int index) const {
        const tinygltf::Skin& skin = At(m_file.skins, index, "skin");
        // Bones without matrices get the identity, one for each joint, as SetSkin checks bone
        // numbers against the length of this list.
        if (skin.inverseBindMatrices < 0) return std::vector<glm::mat4>(skin.joints.size(), glm::mat4(1));
        auto poses = Vectors<glm::mat4, 16>(skin.inverseBindMatrices, [](const float* n) {
            glm::mat4 matrix;
            // Both sides store column after column, so n[12] becomes matrix[3][0], the x of the
            // translation.
            for (int i = 0; i < 16; ++i) matrix[i / 4][i % 4] = n[i];
            return FromFile(matrix);
        });
        if (poses.size() < skin.joints.size()) throw Error("a skin has fewer poses than bones");
        // Poses beyond the joints belong to no bone and are dropped.
        poses.resize(skin.joints.size());
        return poses;
    }

    // Clips.

    std::string PathOf(size_t node) const {
        // Names from below the template's root down to the node, such as "Hips/Spine". The root
        // itself is left out.
        std::string path = m_objects[node]->Name();
        for (Ref<SceneObject> object = m_objects[node]->Parent(); object && object != &m_model.Template();
             object = object->Parent())
            path = object->Name() + "/" + path;
        return path;
    }

    template <class T, int WIDTH, class Convert>
    Keys<T> ReadKeys(const tinygltf::AnimationSampler& sampler, Convert convert) const {
        Keys<T> keys;
        keys.times = Numbers(sampler.input, 1);
        keys.isStep = sampler.interpolation == "STEP";
        std::vector<T> values = Vectors<T, WIDTH>(sampler.output, convert);
        // A cubic curve stores three entries for each key: a tangent, the value, another tangent.
        // So values 1, 4 and 7 move to places 0, 1 and 2. This works in place because the source
        // is always ahead of the target.
        if (sampler.interpolation == "CUBICSPLINE") {
            // Only the values themselves: what writes curves also writes keys close enough to go without them.
            for (size_t i = 0; i * 3 + 1 < values.size(); ++i) values[i] = values[i * 3 + 1];
            values.resize(values.size() / 3);
        }
        keys.values = std::move(values);
        // Compared after the tangents are gone, when each moment should have just one value.
        if (keys.times.empty() || keys.times.size() != keys.values.size())
            throw Error("a motion has more moments than places, or the other way round");
        // Equal moments are refused as well, so no stretch between two keys has length zero.
        for (size_t i = 1; i < keys.times.size(); ++i)
            if (!(keys.times[i] > keys.times[i - 1])) throw Error("a motion's moments aren't in order");
        return keys;
    }

    void ReadAnimation(const tinygltf::Animation& animation) {
        auto clip = std::make_shared<AnimationClip>(animation.name.empty() ? m_model.Name() : animation.name);
        // Position, rotation and scale of a node come in separate channels; the map gathers them
        // into one track for each node.
        std::map<int, AnimationClip::Track> tracks;
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            if (channel.target_node < 0) continue;
            At(m_objects, channel.target_node, "node");
            const tinygltf::AnimationSampler& sampler = At(animation.samplers, channel.sampler, "motion");
            AnimationClip::Track& track = tracks[channel.target_node];
            if (channel.target_path == "translation") track.position = ReadKeys<glm::vec3, 3>(sampler, &Point);
            if (channel.target_path == "rotation")
                track.rotation = ReadKeys<glm::quat, 4>(sampler, [](const float* n) {
                    glm::quat turn = FromFile(glm::quat(n[3], n[0], n[1], n[2]));
                    float length = std::sqrt(glm::dot(turn, turn));
                    // Brought to length 1, as stored turns may be rounded. One of almost no length
                    // has no direction and becomes no turn at all, instead of a division by next
                    // to nothing.
                    return length > 1e-6f ? turn * (1 / length) : glm::quat(1, 0, 0, 0);
                });
            if (channel.target_path == "scale")
                track.scale =
                    ReadKeys<glm::vec3, 3>(sampler, [](const float* n) { return glm::vec3(n[0], n[1], n[2]); });
        }
        // Paths are made once for each track, after its channels are gathered.
        for (auto& [node, track] : tracks) {
            track.path = PathOf(size_t(node));
            clip->Add(std::move(track));
        }
        if (animation.extras.Has("loop") && animation.extras.Get("loop").IsBool())
            clip->SetLooping(animation.extras.Get("loop").Get<bool>());
        m_model.m_clips.push_back(std::move(clip));
    }

    Model& m_model;
    const tinygltf::Model& m_file;
    std::vector<SceneObject*> m_objects;
    // By the number of the texture in the file, not of its picture.
    std::map<int, std::shared_ptr<Texture>> m_textures;
    // Mutable because the functions that read numbers are const.
    mutable size_t m_numbersRead = 0;
    int64_t m_pixelsRead = 0;
};

// In a binary model the text follows a head of 20 bytes, which tells its length.
static std::string_view ModelText(std::span<const uint8_t> bytes, bool isBinary) {
    std::string_view all(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    if (!isBinary) return all;
    // With fewer bytes there is no complete head to take a length from.
    if (all.size() < 20) return {};
    uint32_t length;
    std::memcpy(&length, &all[12], sizeof length);
    // The length comes from the file and may be too large; substr stops at the end of the bytes.
    return all.substr(20, length);
}

std::shared_ptr<Model> Model::Load(std::span<const uint8_t> bytes, const std::string& name) {
    try {
        tinygltf::TinyGLTF reader;
        // Says yes to each picture without decoding it, or the library would report an error.
        // TextureOf later finds the bytes through the picture's buffer view.
        reader.SetImageLoader([](tinygltf::Image*, const int, std::string*, std::string*, int, int,
                                 const unsigned char*, int, void*) { return true; },
                              nullptr);
        tinygltf::Model file;
        std::string errors, warnings;
        // The four letters at the start tell a binary model from a text one; shorter input counts
        // as text.
        bool isBinary = bytes.size() >= 4 && std::memcmp(bytes.data(), "glTF", 4) == 0;
        // Has to come before the library gets to parse the text.
        CheckJsonDepth(ModelText(bytes, isBinary));
        bool isRead =
            isBinary
                ? reader.LoadBinaryFromMemory(&file, &errors, &warnings, bytes.data(), uint32_t(bytes.size()))
                : reader.LoadASCIIFromString(&file, &errors, &warnings, reinterpret_cast<const char*>(bytes.data()),
                                             uint32_t(bytes.size()), "");
        if (!isRead) throw Error(errors.empty() ? "it is no model" : errors);
        std::shared_ptr<Model> model(new Model(name));
        // The parsed file is needed no longer than this call. If it throws, the half-filled model
        // goes away with its pointer.
        GltfReader(*model, file).Read();
        return model;
    } catch (const std::exception& error) {
        throw Error(fmt::format("model \"{}\" is damaged: {}", name, error.what()));
    }
}
