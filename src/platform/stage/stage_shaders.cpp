/*
 * Builds the stage's shaders from pieces of GLSL text and registers them by name while the program
 * starts. Each row of LOOKS joins a define, the common vertex part, the common fragment start and
 * one look's main function; the define switches on the vertex outputs that look reads. Signs and
 * full-screen effects bring their own vertex parts and are registered separately. Uniform names in
 * the text must agree with the keys of the defaults and with whoever sets them.
 */
#include "platform/render/shader.h"

// The shaders of the 3D scene. They share one vertex part and differ in a few lines of the fragment part.
namespace {

// Each bone takes three rows of u_bones, so joint 2 starts at row 6, and 225 rows hold 75 bones.
// The weighted rows are summed first, and the point is then moved once by the blended matrix. A
// first weight of 1 means the other three add nothing, so their nine reads are skipped. Normals
// use only the xyz of the rows, which leaves translation out, and are normalized because scale and
// blending change their length.
constexpr const char* STAGE_VERTEX = R"(
in vec3 a_position; in vec3 a_normal; in vec4 a_color; in vec2 a_uv; in vec2 a_uv2; in uvec4 a_joints; in vec4 a_weights;
uniform mat4 u_viewProjection;
uniform vec4 u_bones[225];
uniform vec4 _MainTex_ST;
out vec2 v_uv;
out vec4 v_color;
#ifdef MATCAP
uniform mat4 u_view;
out vec2 v_cap;
#endif
#ifdef LIT
out vec3 v_position;
out vec3 v_normal;
#endif
#ifdef LIGHT_MAP
uniform vec4 u_lightMapPlace;
out vec2 v_uv2;
#endif
void main() {
    ivec4 j = ivec4(a_joints) * 3;
    vec4 x = u_bones[j.x] * a_weights.x, y = u_bones[j.x + 1] * a_weights.x, z = u_bones[j.x + 2] * a_weights.x;
    if (a_weights.x < 1.0) {
        x += u_bones[j.y] * a_weights.y + u_bones[j.z] * a_weights.z + u_bones[j.w] * a_weights.w;
        y += u_bones[j.y + 1] * a_weights.y + u_bones[j.z + 1] * a_weights.z + u_bones[j.w + 1] * a_weights.w;
        z += u_bones[j.y + 2] * a_weights.y + u_bones[j.z + 2] * a_weights.z + u_bones[j.w + 2] * a_weights.w;
    }
    vec4 p = vec4(a_position, 1.0);
    vec4 world = vec4(dot(x, p), dot(y, p), dot(z, p), 1.0);
    gl_Position = u_viewProjection * world;
    v_uv = a_uv * _MainTex_ST.xy + _MainTex_ST.zw;
    v_color = a_color;
#if defined(MATCAP) || defined(LIT)
    vec3 normal = normalize(vec3(dot(x.xyz, a_normal), dot(y.xyz, a_normal), dot(z.xyz, a_normal)));
#endif
#ifdef MATCAP
    v_cap = (mat3(u_view) * normal).xy * 0.5 + 0.5;
#endif
#ifdef LIT
    v_position = world.xyz;
    v_normal = normal;
#endif
#ifdef LIGHT_MAP
    v_uv2 = a_uv2 * u_lightMapPlace.xy + u_lightMapPlace.zw;
#endif
}
)";

// Goes before every look in the table and before the sign's, so a look must not declare these
// names again. A vertex part paired with it has to write v_uv and v_color.
constexpr const char* STAGE_FRAGMENT = R"(
in vec2 v_uv;
in vec4 v_color;
out vec4 o_color;
uniform sampler2D _MainTex;
uniform vec4 _Color;
)";

// What each look adds to the common start of the fragment part.
constexpr const char* PLAIN_LOOK = R"(
void main() { o_color = vec4(texture(_MainTex, v_uv).rgb * v_color.rgb * _Color.rgb, 1.0); }
)";
// Unlike the plain look it keeps the alpha of texture, vertex colour and _Color multiplied
// together, for blending.
constexpr const char* TRANSPARENT_LOOK = R"(
void main() { o_color = texture(_MainTex, v_uv) * v_color * _Color; }
)";
// The factor 2 makes a tint of 0.5 neutral: 2 * 0.5 = 1. Tints above that brighten, up to double,
// before the clamp.
constexpr const char* TINTED_LOOK = R"(
uniform vec4 _TintColor;
void main() { o_color = clamp(2.0 * texture(_MainTex, v_uv) * v_color * _TintColor * _Color, 0.0, 1.0); }
)";
// The round picture holds the light from every side: grey leaves the colour as it is.
constexpr const char* MATCAP_LOOK = R"(
in vec2 v_cap;
uniform sampler2D _MatCap;
void main() {
    vec3 light = texture(_MatCap, v_cap).rgb * 2.0 - 1.0;
    o_color = vec4(clamp(texture(_MainTex, v_uv).rgb * _Color.rgb + light, 0.0, 1.0), 1.0);
}
)";
// A _Blend of 0 shows _MainTex, 1 shows _SubTex. The light picture's 0 to 1 becomes -1 to 1 and is
// added: 0.5 adds nothing, 0.75 adds 0.5, and darker values subtract. Vertex colours have no part
// in it.
constexpr const char* BLENDED_MATCAP_LOOK = R"(
in vec2 v_cap;
uniform sampler2D _MatCap;
uniform sampler2D _SubTex;
uniform float _Blend;
void main() {
    vec3 light = texture(_MatCap, v_cap).rgb * 2.0 - 1.0;
    vec3 skin = mix(texture(_MainTex, v_uv).rgb, texture(_SubTex, v_uv).rgb, _Blend);
    o_color = vec4(clamp(skin * _Color.rgb + light, 0.0, 1.0), 1.0);
}
)";
// Directions point the way light travels, hence the minus before each dot product. A lamp's
// position carries its range in w: at half the range 1 - 0.25 = 0.75 of the light is left, at the
// full range none. The w of its direction is the cosine at the cone's edge, with a soft rim of
// 0.03 inside it; at -1.03 or less the lamp shines to all sides. The two max calls on lengths
// prevent division by zero. Emission is added last, so it shows without light.
constexpr const char* LIT_LOOK = R"(
in vec3 v_position;
in vec3 v_normal;
uniform vec4 u_ambient, u_sunColor, u_sunDirection;
uniform vec4 u_lampPositions[4], u_lampColors[4], u_lampDirections[4];
uniform vec4 _EmissionColor;
void main() {
    vec3 normal = normalize(v_normal);
    vec3 light = u_ambient.rgb + u_sunColor.rgb * max(-dot(normal, u_sunDirection.xyz), 0.0);
    for (int i = 0; i < 4; ++i) {
        vec3 away = v_position - u_lampPositions[i].xyz;
        float reach = length(away);
        float far = reach / max(u_lampPositions[i].w, 0.001);
        away /= max(reach, 0.0001);
        float cone = u_lampDirections[i].w;
        float inCone = smoothstep(cone, cone + 0.03, dot(away, u_lampDirections[i].xyz));
        light += u_lampColors[i].rgb * inCone * max(-dot(normal, away), 0.0) * clamp(1.0 - far * far, 0.0, 1.0);
    }
    o_color = vec4(texture(_MainTex, v_uv).rgb * v_color.rgb * _Color.rgb * light + _EmissionColor.rgb, 1.0);
}
)";
// The baked light replaces lamps and sun: it multiplies the colour and is read with the second set
// of coordinates, which the vertex part passes on only under LIGHT_MAP.
constexpr const char* LIGHT_MAPPED_LOOK = R"(
in vec2 v_uv2;
uniform sampler2D u_lightMap;
void main() {
    o_color = vec4(texture(_MainTex, v_uv).rgb * v_color.rgb * _Color.rgb * texture(u_lightMap, v_uv2).rgb, 1.0);
}
)";

// A desk's plate with two lights that code switches: a frame around it, and its whole face.
constexpr const char* TABLE_LIGHTS_LOOK = R"(
uniform vec4 _Color1, _Color2;
uniform float _Value1, _Value2;
void main() {
    vec2 inside = 0.5 - abs(v_uv - 0.5);
    float edge = min(inside.x, inside.y);
    vec3 face = mix(vec3(0.13, 0.09, 0.26), _Color2.rgb * (0.55 + v_uv.y * 0.45), _Value2 * 0.8);
    float frame = smoothstep(0.075, 0.045, edge);
    o_color = vec4(mix(face, _Color1.rgb, frame * _Value1), 1.0);
}
)";

// For widgets that lie on a stage: avatars that stand before them hide them.
constexpr const char* SIGN_VERTEX = R"(
in vec2 a_position; in vec2 a_uv; in vec4 a_color; out vec2 v_uv; out vec4 v_color;
uniform mat4 u_viewProjection; uniform mat4 u_model; uniform float u_alpha; uniform vec2 u_uvScale;
void main() {
    v_uv = a_uv * u_uvScale;
    v_color = vec4(a_color.rgb, a_color.a * u_alpha);
    gl_Position = u_viewProjection * (u_model * vec4(a_position, 0.0, 1.0));
}
)";

// Full-screen effects draw the picture again through one of these.
constexpr const char* EFFECT_VERTEX = R"(
in vec3 a_position; in vec2 a_uv; out vec2 v_uv;
void main() { v_uv = a_uv; gl_Position = vec4(a_position, 1.0); }
)";
// The three weights add up to 1, so white stays white while _RampOffset is 1; pure red becomes
// 0.299. _RampOffset multiplies the grey, and _Blend fades from the picture (0) to the grey (1).
constexpr const char* GRAYSCALE_LOOK = R"(
in vec2 v_uv; out vec4 o_color;
uniform sampler2D _MainTex; uniform float _Blend; uniform float _RampOffset;
void main() {
    vec4 color = texture(_MainTex, v_uv);
    float grey = dot(color.rgb, vec3(0.299, 0.587, 0.114)) * _RampOffset;
    o_color = vec4(mix(color.rgb, vec3(grey), _Blend), color.a);
}
)";
// Every pixel of a block reads the block's centre. With 4 blocks across, 0.3 becomes floor(1.2) +
// 0.5 = 1.5, and 1.5 / 4 = 0.375. Level 0 is named outright because coordinates jump at block
// borders, where automatic selection could pick a smaller mip level.
constexpr const char* PIXELATE_LOOK = R"(
in vec2 v_uv; out vec4 o_color;
uniform sampler2D _MainTex; uniform vec4 _Blocks;
void main() { o_color = textureLod(_MainTex, (floor(v_uv * _Blocks.xy) + 0.5) / _Blocks.xy, 0.0); }
)";

struct Look {
    const char* name;
    // Put in front of both parts. It is empty or ends in a newline, since a directive needs its
    // own line.
    const char* define;
    const char* fragment;
    Blend blend;
    Cull cull;
    int queue;
};

// A define has to fit its fragment: the MatCap looks read v_cap, which the vertex part writes only
// under MATCAP. The rows without blending have queue 2000, the blended ones 3000.
constexpr Look LOOKS[] = {
    {"Unlit/Texture", "", PLAIN_LOOK, Blend::None, Cull::Back, 2000},
    {"Unlit/Texture2side", "", PLAIN_LOOK, Blend::None, Cull::None, 2000},
    {"Unlit/Transparent Color", "", TRANSPARENT_LOOK, Blend::Alpha, Cull::Back, 3000},
    {"Unlit/Transparent Color 2 side", "", TRANSPARENT_LOOK, Blend::Alpha, Cull::None, 3000},
    {"Unlit/VertexColor", "", TRANSPARENT_LOOK, Blend::Alpha, Cull::None, 3000},
    {"Unlit/Light Map", "#define LIGHT_MAP\n", LIGHT_MAPPED_LOOK, Blend::None, Cull::Back, 2000},
    {"MatCap/Vertex/Textured Add", "#define MATCAP\n", MATCAP_LOOK, Blend::None, Cull::Back, 2000},
    {"MatCap/Vertex/Textured Add_2side", "#define MATCAP\n", MATCAP_LOOK, Blend::None, Cull::None, 2000},
    {"Custom/BlendingTexture_MatCap", "#define MATCAP\n", BLENDED_MATCAP_LOOK, Blend::None, Cull::Back, 2000},
    {"Custom/BlendingTwoSideTexture_MatCap", "#define MATCAP\n", BLENDED_MATCAP_LOOK, Blend::None, Cull::None, 2000},
    {"Lit/Texture", "#define LIT\n", LIT_LOOK, Blend::None, Cull::Back, 2000},
    {"Custom/Table Lights", "", TABLE_LIGHTS_LOOK, Blend::Alpha, Cull::None, 3000},
    {"Particles/Add", "", TINTED_LOOK, Blend::Add, Cull::None, 3000},
    {"Particles/Blend", "", TINTED_LOOK, Blend::Alpha, Cull::None, 3000},
};

void RegisterStageShaders() {
    for (const Look& look : LOOKS) {
        // Blended surfaces write no depth; otherwise they would hide what is drawn behind them
        // later.
        bool isSolid = look.blend == Blend::None;
        Shader::Register({.name = look.name,
                          .vertex = look.define + std::string(STAGE_VERTEX),
                          .fragment = look.define + std::string(STAGE_FRAGMENT) + look.fragment,
                          .blend = look.blend,
                          .cull = look.cull,
                          .writesDepth = isSolid,
                          .renderQueue = look.queue,
                          // Grey light changes nothing, where the white of an unset texture would drown the colours.
                          .defaults = {{"_Color", {1, 1, 1, 1}},
                                       {"_MainTex_ST", {1, 1, 0, 0}},
                                       {"_EmissionColor", {0, 0, 0, 0}},
                                       {"_TintColor", {0.5f, 0.5f, 0.5f, 0.5f}},
                                       {"_MatCap", {0.5f, 0.5f, 0.5f, 1}}}});
    }
    // Not a row of the table because its vertices are flat, know no bones and are placed by
    // u_model. The fragment is the transparent look, with u_alpha already multiplied into the
    // vertex colour.
    Shader::Register({.name = "Unlit/Sign",
                      .vertex = SIGN_VERTEX,
                      .fragment = std::string(STAGE_FRAGMENT) + TRANSPARENT_LOOK,
                      .blend = Blend::Alpha,
                      .cull = Cull::None,
                      .writesDepth = false,
                      .renderQueue = 3000,
                      .defaults = {{"_Color", {1, 1, 1, 1}}}});
    for (auto [name, fragment] : {std::pair("Hidden/Custom Grayscale Effect", GRAYSCALE_LOOK),
                                  std::pair("Hidden/Pixelate Effect", PIXELATE_LOOK)}) {
        // The effect covers the whole picture, so depth is neither tested nor written. Both
        // effects get the same defaults, though each reads just one of them.
        Shader::Register({.name = name,
                          .vertex = EFFECT_VERTEX,
                          .fragment = fragment,
                          .cull = Cull::None,
                          .testsDepth = false,
                          .writesDepth = false,
                          .defaults = {{"_RampOffset", {1, 0, 0, 0}}, {"_Blocks", {1024, 1024, 0, 0}}}});
    }
}

// The comma expression runs the registration during static initialization and yields true. The
// table and texts are constexpr and thus ready by then, but initializers in other source files
// can't rely on these names being registered yet.
const bool s_stageShadersRegistered = (RegisterStageShaders(), true);

}  // namespace
