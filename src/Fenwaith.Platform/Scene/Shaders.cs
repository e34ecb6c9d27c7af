namespace Fenwaith.Platform;

/// <summary>The shaders that draw a scene. To be fast, they calculate light, fog and tone mapping only for each vertex.</summary>
internal sealed class Shaders
{
    /// <summary>How many joints a model can have. <see cref="ShaderSource"/> passes this number to the shaders.</summary>
    public const int MaxJoints = 24;
    public const float GrainReach = 60; // distance in metres up to which static objects show the grain of their surfaces

    // Static objects: far away, near the camera, where they show the grain of their surfaces, and those with holes that keep something
    // behind them visible. The surface inside the holes is see-through.
    public ShaderProgram StaticFar { get; } = new("surface.vert", "surface.frag", "STATIC");
    public ShaderProgram StaticNear { get; } = new("surface.vert", "surface.frag", "STATIC", "GRAINED");
    public ShaderProgram StaticWithHoles { get; } = new("surface.vert", "holes.frag", "STATIC", "GRAINED");
    public ShaderProgram StaticInsideHoles { get; } = new("surface.vert", "holes.frag", "STATIC", "GRAINED", "INSIDE_HOLES");

    // Objects that can move, burn or become see-through as a whole
    public ShaderProgram Movable { get; } = new("surface.vert", "surface.frag");
    public ShaderProgram MovableWithHoles { get; } = new("surface.vert", "holes.frag");
    public ShaderProgram MovableInsideHoles { get; } = new("surface.vert", "holes.frag", "INSIDE_HOLES");

    // Everything else. Particles are solid ones, and spots are made of BlendedTriangles.
    public ShaderProgram Particles { get; } = new("surface.vert", "surface.frag", "PARTICLES");
    public ShaderProgram Ground { get; } = new("surface.vert", "ground.frag", "STATIC", "GROUND");
    public ShaderProgram Outline { get; } = new("outline.vert", "surface.frag");
    public ShaderProgram Transparent { get; } = new("transparent.vert", "transparent.frag");
    public ShaderProgram TransparentTextured { get; } = new("transparent.vert", "transparent.frag", "TEXTURED");
    public ShaderProgram Sky { get; } = new("sky.vert", "surface.frag");
    public ShaderProgram Spots { get; } = new("spot.vert", "transparent.frag");

    /// <summary>Passes a camera and the light to all shaders. Called before the camera is drawn.</summary>
    public void SetLight(in View view, Atmosphere atmosphere)
    {
        ReadOnlySpan<ShaderProgram> allPrograms =
        [
            StaticFar, StaticNear, StaticWithHoles, StaticInsideHoles, Movable, MovableWithHoles, MovableInsideHoles, Particles, Ground,
            Outline, Transparent, TransparentTextured, Sky, Spots,
        ];
        foreach (var program in allPrograms)
        {
            program.Use();
            program.Set("uView", view.Matrix);
            program.Set("uEye", view.Eye);
            program.Set("uToSun", Vector3.Normalize(atmosphere.SunDirection));
            program.Set("uSun", atmosphere.Sun.LinearColor * atmosphere.SunPower);
            program.Set("uSkyAmbient", atmosphere.SkyAmbientColor.LinearColor * atmosphere.AmbientPower);
            program.Set("uGroundAmbient", atmosphere.GroundAmbientColor.LinearColor * atmosphere.AmbientPower);
            program.Set("uHorizon", atmosphere.HorizonColor.LinearColor);
            program.Set("uLowSky", atmosphere.LowSkyColor.LinearColor);
            program.Set("uZenith", atmosphere.ZenithColor.LinearColor);
            program.Set("uSunGlow", atmosphere.SunGlowColor.LinearColor);
            program.Set("uFog", 1 / atmosphere.FogReach);
            program.Set("uGrainReach", GrainReach);
        }
    }
}
