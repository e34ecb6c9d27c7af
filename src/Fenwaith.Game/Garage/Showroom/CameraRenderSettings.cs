namespace Fenwaith.Game;

/// <summary>
/// Gives a scene its own ambient light and sky colour, without fog. For simple test scenes: maps and the hangar set a complete
/// <see cref="Atmosphere"/>.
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
