namespace Fenwaith.Game;

/// <summary>
/// Gives a scene an ambient light and a sky of its own, without fog. For a bare scene to look at something in: maps and the hangar set
/// their whole <see cref="Atmosphere"/>.
/// </summary>
public sealed class CameraRenderSettings : Component
{
    private const float NoFog = 4000;

    public required Color ambientLight { get; init; }
    public required Color skybox { get; init; }

    public override void Created()
    {
        var air = Atmosphere.Now with { AmbientUp = ambientLight, AmbientDown = ambientLight, FogReach = NoFog };
        Atmosphere.Now = air with { Horizon = skybox, Middle = skybox, Zenith = skybox };
    }
}
