namespace Fenwaith.Game;

/// <summary>
/// Sets the ambient light and the sky colour of a scene, and removes the fog. This is meant for simple test scenes. Maps and the hangar set
/// a complete <see cref="Atmosphere"/> instead.
/// </summary>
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
