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

    private const string SharedFunctions = """
        #version 330
        uniform mat4 uView; uniform vec3 uEye, uToSun, uSun, uAmbientUp, uAmbientDown, uHorizon, uMidSky, uZenith, uSunGlow;
        uniform float uFog;
        // Returns the colour of the air at the horizon. Fog fades into exactly the sky behind it.
        vec3 hazeColour(float towardsSun)
        {
            towardsSun *= towardsSun;
            return uHorizon + uSunGlow * (0.55 * towardsSun * towardsSun * towardsSun);
        }
        vec3 skyColour(vec3 direction)
        {
            float height = max(direction.y, 0.0), towardsSun = max(dot(direction, uToSun), 0.0);
            vec3 colour = mix(hazeColour(towardsSun), uMidSky, 1.0 - exp(-height * 9.0));
            return mix(colour, uZenith, 1.0 - exp(-height * height * 5.0)) + uSunGlow * 0.9 * pow(towardsSun, 60.0);
        }
        // Converts light to screen colours. Bright colours are compressed instead of clipped.
        vec3 toneMap(vec3 light)
        {
            light = sqrt(max(light, 0.0));
            vec3 excess = max(light - 0.8, 0.0);
            return min(light, 0.8) + excess / (1.0 + 2.2 * excess);
        }

        """;

    private const string StaticNearDefines = "#define STATIC\n#define GRAINED\n";

    private const string VertexInputs = """
        layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aNormal;
        layout(location = 2) in vec4 aColour; layout(location = 3) in vec4 aLight; // joint index, ambient light, sunlight, glow
        uniform mat4 uJoints[24]; uniform vec4 uTint;

        """;

    private const string SurfaceVertexShader = """
        uniform vec4 uTints[24]; uniform float uRim, uBurnt;
        uniform vec3 uShadeArea; // x and z of the shade map's corner, and 1 / the size of the map
        uniform vec3 uGroundPosition; // position of ground that moves, such as a stand in the hangar
        out vec3 vLitColour; out vec3 vGround; // coordinates in the shade map, and the fraction of the brightness that is left without sun
        uniform float uGrainReach; out vec4 vGrain; // coordinates in the grain pattern, and the strength of the pattern
        void main()
        {
            #ifdef STATIC
            vec3 position = aPosition, normal = aNormal.xyz, paint = aColour.rgb * aColour.rgb;
            #ifdef GROUND
            position += uGroundPosition;
            #endif
            #else
            int joint = int(aLight.x * 255.0 + 0.5);
            vec3 position = (vec4(aPosition, 1.0) * uJoints[joint]).xyz;
            vec3 normal = normalize((vec4(aNormal.xyz, 0.0) * uJoints[joint]).xyz);
            #ifdef PARTICLES
            vec3 tint = uTints[joint].rgb;
            #else
            vec3 tint = uTint.rgb;
            #endif
            vec3 paint = aColour.rgb * mix(tint, vec3(1.0), aColour.a);
            paint = mix(paint * paint, vec3(0.016, 0.014, 0.013), uBurnt * 0.93);
            #endif
            vec3 fromEye = position - uEye; float eyeDistance = length(fromEye); fromEye /= eyeDistance;
            vec3 ambient = mix(uAmbientDown, uAmbientUp, normal.y * 0.5 + 0.5) * aLight.y;
            #ifndef STATIC
            float edge = 1.0 - max(-dot(normal, fromEye), 0.0);
            ambient += uAmbientUp * (uRim * aLight.y * edge * edge * edge);
            #endif
            vec3 sun = uSun * max(dot(normal, uToSun), 0.0) * aLight.z;
            float glowStrength = aLight.w;
            #ifndef STATIC
            glowStrength *= 1.0 - uBurnt;
            #endif
            vec3 glow = paint * 1.2 * glowStrength;
            float fog = eyeDistance * uFog; fog *= fog; fog = fog / (0.58 + fog); // without exp and pow, which are slow
            vec3 air = hazeColour(max(dot(fromEye, uToSun), 0.0));
            float reflectance = 1.0 - glowStrength;
            vLitColour = toneMap(mix(paint * (ambient + sun) * reflectance + glow, air, fog));
            #ifdef GROUND
            vec3 shaded = toneMap(mix(paint * ambient * reflectance + glow, air, fog));
            float shadedFraction = (shaded.r + shaded.g + shaded.b) / (vLitColour.r + vLitColour.g + vLitColour.b);
            vGround = vec3((position.xz - uShadeArea.xy) * uShadeArea.z, shadedFraction);
            #endif
            #ifdef GRAINED
            float minChannel = min(aColour.r, min(aColour.g, aColour.b)), maxChannel = max(aColour.r, max(aColour.g, aColour.b));
            float stone = clamp(4.0 - 5.0 * minChannel, 0.0, 1.0) * step(0.33 * maxChannel, minChannel); // 0 for white and vivid colours
            float steepness = 1.0 - normal.y * normal.y;
            vGrain = vec4(
                position * mat3(0.31, 0.11, 0.17, -0.09, 0.83, 0.13, -0.19, 0.07, 0.29), // the layers of the pattern are almost horizontal
                steepness * stone * reflectance * 0.13 * max(1.0 - eyeDistance / uGrainReach, 0.0));
            #endif
            gl_Position = vec4(position, 1.0) * uView;
        }
        """;

    private const string PlainColour = "#version 330\nin vec3 vLitColour; vec3 litColour() { return vLitColour; }\n";

    // Draws a pattern of slightly lighter and darker blocks, so that large surfaces don't look bare up close. White, painted and level
    // surfaces stay plain, because the pattern would look like torn paper there.
    private const string GrainedColour = """
        #version 330
        in vec3 vLitColour; in vec4 vGrain;
        vec3 litColour()
        {
            float layer = floor(vGrain.y), shift = fract(layer * 0.618);
            vec2 block = floor(vGrain.xz * (0.7 + shift) + shift * 9.0);
            return vLitColour * (1.0 + vGrain.w * (fract(dot(block, vec2(0.382, 0.569)) + layer * 0.755) - 0.5));
        }

        """;

    // For see-through models, alpha is the opacity. For all others, it is how much darker a shadow can make the pixel, see
    // ShadowRenderer.
    private const string SurfacePixelShader =
        "uniform float uOpacity; out vec4 oColour; void main() { oColour = vec4(litColour(), uOpacity); }";

    // Cuts round holes into objects that hide something the camera has to show. The first pass leaves out the pixels in the holes, and the
    // second one fills them with a see-through surface. Holes are larger in objects near the camera, which would otherwise fill the screen.
    private const string HoleFunctions = """
        out vec4 oColour;
        // The hole's centre in pixels, its radius in pixels at a distance of one metre, and the distance in metres at which it ends
        uniform vec4 uHoles[2];
        uniform vec2 uHoleStrengths;
        float depth() { return 1.0 / gl_FragCoord.w; }
        float holeStrength(vec4 hole)
        {
            float offset = distance(gl_FragCoord.xy, hole.xy) * depth() / hole.z;
            return (1.0 - smoothstep(0.6, 1.0, offset)) * clamp(hole.w - depth(), 0.0, 1.0);
        }
        float holeStrength() { return max(uHoleStrengths.x * holeStrength(uHoles[0]), uHoleStrengths.y * holeStrength(uHoles[1])); }

        """;
    private const string HoledPixelShader =
        HoleFunctions + "void main() { if (holeStrength() > 0.0) discard; oColour = vec4(litColour(), 0.0); }";
    private const string InHolePixelShader = HoleFunctions + """
        void main()
        {
            float strength = holeStrength();
            if (strength <= 0.0) discard;
            oColour = vec4(litColour(), 1.0 - strength * mix(0.97, 0.85, min(depth() / 8.0, 1.0)));
        }
        """;

    private const string GroundPixelShader = """
        #version 330
        in vec3 vLitColour; in vec3 vGround; out vec4 oColour;
        uniform sampler2D uShadeMap; uniform vec3 uShadow;
        void main()
        {
            float sunlight = texture(uShadeMap, vGround.xy).r, darkening = 1.0 - vGround.z;
            oColour = vec4(mix(vLitColour, uShadow, darkening * (1.0 - sunlight)), darkening * sunlight);
        }
        """;

    private const string TransparentVertexShader = """
        layout(location = 4) in vec2 aTextureCoordinate; uniform float uRim, uPull; uniform vec2 uOffset;
        out vec4 vColour; out vec2 vTextureCoordinate;
        void main()
        {
            mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
            vec3 position = (vec4(aPosition, 1.0) * joint).xyz, normal = normalize((vec4(aNormal.xyz, 0.0) * joint).xyz);
            vec3 toEye = uEye - position;
            float edge = 1.0 - abs(dot(normal, normalize(toEye)));
            vColour = vec4(aColour.rgb * uTint.rgb, aColour.a * uTint.a * mix(1.0, 0.1 + edge * edge, uRim));
            vTextureCoordinate = aTextureCoordinate + uOffset;
            gl_Position = vec4(position + toEye * min(uPull / length(toEye), 0.5), 1.0) * uView;
        }
        """;

    // The outline is drawn behind the rest of the model, so that only the edge around the model is visible.
    private const string OutlineVertexShader = """
        uniform vec2 uPixelSize; uniform float uWidth; out vec3 vLitColour;
        void main()
        {
            mat4 joint = uJoints[int(aLight.x * 255.0 + 0.5)];
            vec3 position = (vec4(aPosition, 1.0) * joint).xyz, normal = (vec4(aNormal.xyz, 0.0) * joint).xyz;
            vec4 clipPosition = vec4(position, 1.0) * uView, clipNormal = vec4(normal, 0.0) * uView;
            vec4 behind = vec4(position + normalize(position - uEye) * 3.0, 1.0) * uView;
            vec2 direction = (clipNormal.xy * clipPosition.w - clipPosition.xy * clipNormal.w) / uPixelSize;
            clipPosition.xy += direction / max(length(direction), 1e-5) * uPixelSize * uWidth * clipPosition.w;
            clipPosition.z = behind.z / behind.w * clipPosition.w;
            vLitColour = uTint.rgb;
            gl_Position = clipPosition;
        }
        """;

    private const string TransparentPixelShader = "#version 330\nin vec4 vColour; out vec4 oColour; void main() { oColour = vColour; }";

    private const string TexturedPixelShader = """
        #version 330
        in vec4 vColour; in vec2 vTextureCoordinate; uniform sampler2D uTexture; out vec4 oColour;
        void main() { oColour = texture(uTexture, vTextureCoordinate) * vColour; }
        """;

    private const string SkyVertexShader = """
        layout(location = 0) in vec3 aPosition; out vec3 vLitColour;
        void main()
        {
            vLitColour = toneMap(skyColour(normalize(aPosition)));
            gl_Position = (vec4(aPosition * 100.0 + uEye, 1.0) * uView).xyww;
        }
        """;

    private const string SpotVertexShader = """
        layout(location = 0) in vec3 aPosition; layout(location = 1) in vec4 aColour; uniform float uPull; out vec4 vColour;
        void main()
        {
            vColour = aColour;
            vec3 toEye = uEye - aPosition;
            gl_Position = vec4(aPosition + toEye * min(uPull / length(toEye), 0.5), 1.0) * uView;
        }
        """;

    /// <summary>The shader for distant static objects.</summary>
    public ShaderProgram StaticFar { get; } =
        new(SharedFunctions + "#define STATIC\n" + VertexInputs + SurfaceVertexShader, PlainColour + SurfacePixelShader);

    /// <summary>The shader for static objects near the camera, which show the grain of their surfaces.</summary>
    public ShaderProgram StaticNear { get; } =
        new(SharedFunctions + StaticNearDefines + VertexInputs + SurfaceVertexShader, GrainedColour + SurfacePixelShader);

    /// <summary>The shader for static objects with holes that keep something behind them visible.</summary>
    public ShaderProgram StaticWithHoles { get; } =
        new(SharedFunctions + StaticNearDefines + VertexInputs + SurfaceVertexShader, GrainedColour + HoledPixelShader);

    /// <summary>The shader for the see-through surface in the holes of static objects.</summary>
    public ShaderProgram StaticInsideHoles { get; } =
        new(SharedFunctions + StaticNearDefines + VertexInputs + SurfaceVertexShader, GrainedColour + InHolePixelShader);

    /// <summary>The shader for objects that move or have joints.</summary>
    public ShaderProgram Skinned { get; } =
        new(SharedFunctions + VertexInputs + SurfaceVertexShader, PlainColour + SurfacePixelShader);

    /// <summary>The shader for moving objects with holes that keep something behind them visible.</summary>
    public ShaderProgram SkinnedWithHoles { get; } =
        new(SharedFunctions + VertexInputs + SurfaceVertexShader, PlainColour + HoledPixelShader);

    /// <summary>Draws the transparent part of moving objects that the camera sees through.</summary>
    public ShaderProgram SkinnedInsideHoles { get; } =
        new(SharedFunctions + VertexInputs + SurfaceVertexShader, PlainColour + InHolePixelShader);

    /// <summary>The shader for solid particles such as smoke and fire, where each particle has its own colour.</summary>
    public ShaderProgram Particles { get; } =
        new(SharedFunctions + "#define PARTICLES\n" + VertexInputs + SurfaceVertexShader, PlainColour + SurfacePixelShader);

    public ShaderProgram Ground { get; } =
        new(SharedFunctions + "#define STATIC\n#define GROUND\n" + VertexInputs + SurfaceVertexShader, GroundPixelShader);

    public ShaderProgram Outline { get; } =
        new(SharedFunctions + VertexInputs + OutlineVertexShader, PlainColour + SurfacePixelShader);

    /// <summary>The shader for transparent surfaces without a texture.</summary>
    public ShaderProgram Transparent { get; } =
        new(SharedFunctions + VertexInputs + TransparentVertexShader, TransparentPixelShader);

    /// <summary>The shader for transparent surfaces with a texture.</summary>
    public ShaderProgram Textured { get; } =
        new(SharedFunctions + VertexInputs + TransparentVertexShader, TexturedPixelShader);

    public ShaderProgram Sky { get; } = new(SharedFunctions + SkyVertexShader, PlainColour + SurfacePixelShader);
    public ShaderProgram Blend { get; } = new(SharedFunctions + SpotVertexShader, TransparentPixelShader);

    /// <summary>Passes the camera and the light to all shaders.</summary>
    public void Begin(in View view, Atmosphere atmosphere)
    {
        ReadOnlySpan<ShaderProgram> programs =
        [
            StaticFar, StaticNear, StaticWithHoles, StaticInsideHoles, Skinned, SkinnedWithHoles, SkinnedInsideHoles, Particles, Ground,
            Outline, Transparent, Textured, Sky, Blend,
        ];
        foreach (var program in programs)
        {
            program.Use();
            program.Set("uView", view.Matrix);
            program.Set("uEye", view.Eye);
            program.Set("uToSun", Vector3.Normalize(atmosphere.SunDirection));
            program.Set("uSun", atmosphere.Sun.LinearColor * atmosphere.SunPower);
            program.Set("uAmbientUp", atmosphere.SkyAmbientColor.LinearColor * atmosphere.AmbientPower);
            program.Set("uAmbientDown", atmosphere.GroundAmbientColor.LinearColor * atmosphere.AmbientPower);
            program.Set("uHorizon", atmosphere.HorizonColor.LinearColor);
            program.Set("uMidSky", atmosphere.LowSkyColor.LinearColor);
            program.Set("uZenith", atmosphere.ZenithColor.LinearColor);
            program.Set("uSunGlow", atmosphere.SunGlowColor.LinearColor);
            program.Set("uFog", 1 / atmosphere.FogReach);
            program.Set("uGrainReach", GrainReach);
        }
    }
}
