namespace Fenwaith.Game;

/// <summary>Sets the light and sky colour of a simple test scene. Other scenes have a complete <see cref="Atmosphere"/>.</summary>
public sealed class CameraRenderSettings : Component
{
    private const float NoFogDistance = 4000;

    public required Color ambientLight { get; init; }
    public required Color skybox { get; init; }

    public override void OnCreated()
    {
        var atmosphere =
            Atmosphere.Current with { SkyAmbientColor = ambientLight, GroundAmbientColor = ambientLight, FogReach = NoFogDistance };
        Atmosphere.Current = atmosphere with { HorizonColor = skybox, LowSkyColor = skybox, ZenithColor = skybox };
    }
}
