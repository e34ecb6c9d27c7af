namespace Fenwaith.Game;

/// <summary>
/// Sets the ambient light and the sky colour of a scene, and removes the fog. This is meant for simple test scenes. Maps and the hangar set
/// a complete <see cref="Atmosphere"/> instead.
/// </summary>
public sealed class CameraRenderSettings : Component
{
    private const float NoFog = 4000;

    public required Color ambientLight { get; init; }
    public required Color skybox { get; init; }

    public override void Created()
    {
        var air = Atmosphere.Current with { AmbientUp = ambientLight, AmbientDown = ambientLight, FogReach = NoFog };
        Atmosphere.Current = air with { Horizon = skybox, Middle = skybox, Zenith = skybox };
    }
}
