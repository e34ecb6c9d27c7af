using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// The shaders that draw a scene. Light, fog and tone mapping are calculated per vertex; pixels only get the interpolated colour.
/// </summary>
internal sealed class Shaders
{
    public const int MaxJoints = 24;

    /// <summary>Distance in metres up to which static objects show the grain of their surfaces.</summary>
    public const float GrainReach = 60;

    private const string Common = """
        #version 330
        uniform mat4 uView; uniform vec3 uEye, uToSun, uSun, uUp, uDown, uHorizon, uMiddle, uZenith, uSunGlow;
        uniform float uFog;
        // colour of the air at the horizon: fog fades into exactly the sky behind it
        vec3 haze(float s) { s *= s; return uHorizon + uSunGlow * (0.55 * s * s * s); }
        vec3 sky(vec3 d)
        {
            float y = max(d.y, 0.0), s = max(dot(d, uToSun), 0.0);
            vec3 c = mix(haze(s), uMiddle, 1.0 - exp(-y * 9.0));
            return mix(c, uZenith, 1.0 - exp(-y * y * 5.0)) + uSunGlow * 0.9 * pow(s, 60.0);
        }
        // light to screen: square root for the eye, with a soft shoulder instead of clipping
        vec3 develop(vec3 c) { c = sqrt(max(c, 0.0)); vec3 o = max(c - 0.8, 0.0); return min(c, 0.8) + o / (1.0 + 2.2 * o); }

        """;

    private const string StaticNear = "#define STILL\n#define GRAINED\n";

    private const string Inputs = """
        layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aNormal;
        layout(location = 2) in vec4 aColour; layout(location = 3) in vec4 aLight; // joint, ambient, sun, glow
        uniform mat4 uJoints[24]; uniform vec4 uTint;

        """;

    private const string Surface = """
        uniform vec4 uTints[24]; uniform float uRim, uBurnt;
        uniform vec3 uShadeArea; // corner x, corner z, 1 / size
        uniform vec3 uPlace; // of ground that moves, such as a stand in the hangar
        out vec3 vLit; out vec3 vGround; // place in the shade picture, and brightness left without sun
        uniform float uGrainReach; out vec4 vGrain; // place in the grain, and how much of it one sees
        void main()
        {
            #ifdef STILL
            vec3 p = aPosition, n = aNormal.xyz, paint = aColour.rgb * aColour.rgb;
            #ifdef GROUND
            p += uPlace;
            #endif
            #else
            int joint = int(aLight.x * 255.0 + 0.5);
            vec3 p = (vec4(aPosition, 1.0) * uJoints[joint]).xyz, n = normalize((vec4(aNormal.xyz, 0.0) * uJoints[joint]).xyz);
            #ifdef PUFFS
            vec3 tint = uTints[joint].rgb;
            #else
            vec3 tint = uTint.rgb;
            #endif
            vec3 paint = aColour.rgb * mix(tint, vec3(1.0), aColour.a);
            paint = mix(paint * paint, vec3(0.016, 0.014, 0.013), uBurnt * 0.93);
            #endif
            vec3 eye = p - uEye; float distance = length(eye); eye /= distance;
            vec3 ambient = mix(uDown, uUp, n.y * 0.5 + 0.5) * aLight.y;
            #ifndef STILL
            float edge = 1.0 - max(-dot(n, eye), 0.0);
            ambient += uUp * (uRim * aLight.y * edge * edge * edge);
            #endif
            vec3 sun = uSun * max(dot(n, uToSun), 0.0) * aLight.z;
            float shine = aLight.w;
            #ifndef STILL
            shine *= 1.0 - uBurnt;
            #endif
            vec3 glow = paint * 1.2 * shine;
            float fog = distance * uFog; fog *= fog; fog = fog / (0.58 + fog); // no exp or pow here: this runs for every corner
            vec3 air = haze(max(dot(eye, uToSun), 0.0));
            float dull = 1.0 - shine;
            vLit = develop(mix(paint * (ambient + sun) * dull + glow, air, fog));
            #ifdef GROUND
            vec3 shade = develop(mix(paint * ambient * dull + glow, air, fog));
            vGround = vec3((p.xz - uShadeArea.xy) * uShadeArea.z, (shade.r + shade.g + shade.b) / (vLit.r + vLit.g + vLit.b));
            #endif
            #ifdef GRAINED
            float least = min(aColour.r, min(aColour.g, aColour.b)), most = max(aColour.r, max(aColour.g, aColour.b));
            float stone = clamp(4.0 - 5.0 * least, 0.0, 1.0) * step(0.33 * most, least); // neither white nor as bright as paint
            float steep = 1.0 - n.y * n.y;
            vGrain = vec4(
                p * mat3(0.31, 0.11, 0.17, -0.09, 0.83, 0.13, -0.19, 0.07, 0.29), // layers lie nearly level
                steep * stone * dull * 0.13 * max(1.0 - distance / uGrainReach, 0.0));
            #endif
            gl_Position = vec4(p, 1.0) * uView;
        }
        """;

    private const string Plain = "#version 330\nin vec3 vLit; vec3 lit() { return vLit; }\n";

    // Draws layers of blocks, each slightly lighter or darker than the paint, so that large surfaces don't look bare up close. White,
    // painted and level surfaces stay plain, because blocks look like torn paper there.
    private const string Grained = """
        #version 330
        in vec3 vLit; in vec4 vGrain;
        vec3 lit()
        {
            float layer = floor(vGrain.y), shift = fract(layer * 0.618);
            vec2 block = floor(vGrain.xz * (0.7 + shift) + shift * 9.0);
            return vLit * (1.0 + vGrain.w * (fract(dot(block, vec2(0.382, 0.569)) + layer * 0.755) - 0.5));
        }

        """;

    // For see-through models, alpha is the opacity. For all others, it is the amount of sunlight that a shadow can take away, see
    // SceneRenderer.DrawShadows.
    private const string SurfacePixel = "uniform float uOpacity; out vec4 o; void main() { o = vec4(lit(), uOpacity); }";

    // Cuts round holes into objects that hide something the camera has to show. The first pass leaves out the pixels in the holes, and the
    // second one fills them with a see-through surface. Each hole is the end of a tube that leads to the camera, so it also opens objects
    // near the camera, which would otherwise fill the screen.
    private const string Window = """
        out vec4 o;
        uniform vec4 uWindows[2]; // middle in pixels, radius in pixels at one metre, and the metres at which it ends
        uniform vec2 uOpen;
        float depth() { return 1.0 / gl_FragCoord.w; }
        float open(vec4 window)
        {
            float away = distance(gl_FragCoord.xy, window.xy) * depth() / window.z;
            return (1.0 - smoothstep(0.6, 1.0, away)) * clamp(window.w - depth(), 0.0, 1.0);
        }
        float open() { return max(uOpen.x * open(uWindows[0]), uOpen.y * open(uWindows[1])); }

        """;
    private const string HoledPixel = Window + "void main() { if (open() > 0.0) discard; o = vec4(lit(), 0.0); }";
    private const string InHolePixel = Window + """
        void main()
        {
            float clear = open();
            if (clear <= 0.0) discard;
            o = vec4(lit(), 1.0 - clear * mix(0.97, 0.85, min(depth() / 8.0, 1.0)));
        }
        """;

    private const string GroundPixel = """
        #version 330
        in vec3 vLit; in vec3 vGround; out vec4 o;
        uniform sampler2D uShade; uniform vec3 uShadow;
        void main()
        {
            float sun = texture(uShade, vGround.xy).r, dark = 1.0 - vGround.z;
            o = vec4(mix(vLit, uShadow, dark * (1.0 - sun)), dark * sun);
        }
        """;

    private const string TransparentSurface = """
        layout(location = 4) in vec2 aPicture; uniform float uRim, uPull; uniform vec2 uOffset;
        out vec4 vColour; out vec2 vPicture;
        void main()
        {
            mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
            vec3 p = (vec4(aPosition, 1.0) * joint).xyz, n = normalize((vec4(aNormal.xyz, 0.0) * joint).xyz), d = uEye - p;
            float edge = 1.0 - abs(dot(n, normalize(d)));
            vColour = vec4(aColour.rgb * uTint.rgb, aColour.a * uTint.a * mix(1.0, 0.1 + edge * edge, uRim));
            vPicture = aPicture + uOffset;
            gl_Position = vec4(p + d * min(uPull / length(d), 0.5), 1.0) * uView;
        }
        """;

    // Drawn behind the rest of the model, so that only the edge around it is visible.
    private const string Outline = """
        uniform vec2 uPixel; uniform float uWidth; out vec3 vLit;
        void main()
        {
            mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
            vec3 p = (vec4(aPosition, 1.0) * joint).xyz, n = (vec4(aNormal.xyz, 0.0) * joint).xyz;
            vec4 at = vec4(p, 1.0) * uView, to = vec4(n, 0.0) * uView, deep = vec4(p + normalize(p - uEye) * 3.0, 1.0) * uView;
            vec2 way = (to.xy * at.w - at.xy * to.w) / uPixel;
            at.xy += way / max(length(way), 1e-5) * uPixel * uWidth * at.w;
            at.z = deep.z / deep.w * at.w;
            vLit = uTint.rgb;
            gl_Position = at;
        }
        """;

    private const string TransparentPixel = "#version 330\nin vec4 vColour; out vec4 o; void main() { o = vColour; }";

    private const string PicturePixel = """
        #version 330
        in vec4 vColour; in vec2 vPicture; uniform sampler2D uPicture; out vec4 o;
        void main() { o = texture(uPicture, vPicture) * vColour; }
        """;

    private const string Sky = """
        layout(location = 0) in vec3 aPosition; out vec3 vLit;
        void main() { vLit = develop(sky(normalize(aPosition))); gl_Position = (vec4(aPosition * 100.0 + uEye, 1.0) * uView).xyww; }
        """;

    private const string Spots = """
        layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aColour; uniform float uPull; out vec4 vColour;
        void main()
        {
            vColour = aColour;
            vec3 d = uEye - aPosition;
            gl_Position = vec4(aPosition + d * min(uPull / length(d), 0.5), 1.0) * uView;
        }
        """;

    /// <summary>For distant static objects.</summary>
    public ShaderProgram StaticFar { get; } = new(Common + "#define STILL\n" + Inputs + Surface, Plain + SurfacePixel);
    /// <summary>For static objects near the camera, which show the grain of their surfaces.</summary>
    public ShaderProgram Static { get; } = new(Common + StaticNear + Inputs + Surface, Grained + SurfacePixel);
    /// <summary>For static objects with holes that keep something behind them visible.</summary>
    public ShaderProgram StaticHoled { get; } = new(Common + StaticNear + Inputs + Surface, Grained + HoledPixel);
    /// <summary>For the see-through surface in the holes of static objects.</summary>
    public ShaderProgram StaticInHoles { get; } = new(Common + StaticNear + Inputs + Surface, Grained + InHolePixel);

    /// <summary>For objects that move or have joints.</summary>
    public ShaderProgram Skinned { get; } = new(Common + Inputs + Surface, Plain + SurfacePixel);
    /// <summary>For moving objects with holes that keep something behind them visible.</summary>
    public ShaderProgram SkinnedHoled { get; } = new(Common + Inputs + Surface, Plain + HoledPixel);
    /// <summary>For the see-through surface in the holes of moving objects.</summary>
    public ShaderProgram SkinnedInHoles { get; } = new(Common + Inputs + Surface, Plain + InHolePixel);
    /// <summary>For solid particles such as smoke and fire, where each particle has its own colour.</summary>
    public ShaderProgram Particles { get; } = new(Common + "#define PUFFS\n" + Inputs + Surface, Plain + SurfacePixel);
    public ShaderProgram Ground { get; } = new(Common + "#define STILL\n#define GROUND\n" + Inputs + Surface, GroundPixel);

    public ShaderProgram Outlined { get; } = new(Common + Inputs + Outline, Plain + SurfacePixel);

    /// <summary>For transparent surfaces without a texture.</summary>
    public ShaderProgram Transparent { get; } = new(Common + Inputs + TransparentSurface, TransparentPixel);
    /// <summary>For transparent surfaces with a texture.</summary>
    public ShaderProgram Textured { get; } = new(Common + Inputs + TransparentSurface, PicturePixel);
    public ShaderProgram Dome { get; } = new(Common + Sky, Plain + SurfacePixel);
    public ShaderProgram Blend { get; } = new(Common + Spots, TransparentPixel);

    /// <summary>Passes the camera and the light to all shaders.</summary>
    public void Begin(in View view, Atmosphere air)
    {
        ReadOnlySpan<ShaderProgram> all =
        [
            StaticFar, Static, StaticHoled, StaticInHoles, Skinned, SkinnedHoled, SkinnedInHoles, Particles, Ground,
            Outlined, Transparent, Textured, Dome, Blend,
        ];
        foreach (var program in all)
        {
            program.Use();
            program.Set("uView", view.Matrix);
            program.Set("uEye", view.Eye);
            program.Set("uToSun", Vector3.Normalize(air.ToSun));
            program.Set("uSun", air.Sun.Linear * air.SunPower);
            program.Set("uUp", air.AmbientUp.Linear * air.AmbientPower);
            program.Set("uDown", air.AmbientDown.Linear * air.AmbientPower);
            program.Set("uHorizon", air.Horizon.Linear);
            program.Set("uMiddle", air.Middle.Linear);
            program.Set("uZenith", air.Zenith.Linear);
            program.Set("uSunGlow", air.SunGlow.Linear);
            program.Set("uFog", 1 / air.FogReach);
            program.Set("uGrainReach", GrainReach);
        }
    }
}
