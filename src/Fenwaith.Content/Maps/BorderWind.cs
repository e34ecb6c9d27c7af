namespace Fenwaith.Content;

/// <summary>
/// Keeps flying vehicles on the map. They can rise over the rock that stops other vehicles, so a wind blows them back. It gets stronger
/// towards the edge, and carries dust that makes it visible.
/// </summary>
public sealed class BorderWind : Component
{
    /// <summary>The wind begins at this distance in metres from the edge of the map.</summary>
    private const float Reach = 30;

    /// <summary>The wind is strongest at this distance in metres from the edge of the map.</summary>
    private const float Full = 4;

    /// <summary>Metres per second.</summary>
    private const float MaxWindSpeed = 45;

    private readonly Emitter _dust = new()
    {
        Shape = ParticleForm.Dust, HasDustColor = true, IsEmitting = false, Rate = 42, Loops = true, Lifetime = 1.1f,
        StartSpeed = 24, Spread = 12,
        StartRadius = 5, StartSize = 1.7f,
        StartColor = Color.White.Fade(0.6f), EndColor = Color.White.Fade(0),
    };

    private Node _gust = null!;

    public override void Created() => Node.Add(_gust = new Node("Gust") { _dust });

    public override void Frame()
    {
        _dust.IsEmitting = false;
        if (!GameManager.IsReady) return;
        foreach (var vehicle in GameManager.Instance!.GetAllTankControllers())
        {
            if (vehicle is not { IsDestroyed: false, ParametersController: FlightParameters flyer }) continue;
            var at = vehicle.Node.Position;
            var wind = new Vector3(
                GetStrength(at.X) - GetStrength(Ground.Size - at.X), 0,
                GetStrength(at.Z) - GetStrength(Ground.Size - at.Z));
            flyer.Wind = wind * MaxWindSpeed;
            if (vehicle.isMine && wind != default) ShowGust(at, Vector3.Normalize(wind));
        }
    }

    /// <summary>
    /// Returns the strength of the wind at a distance in metres from the edge of the map. It is 0 without wind, and 1 where no vehicle can
    /// fly any farther.
    /// </summary>
    private static float GetStrength(float metres) =>
        MathF.Pow(Math.Clamp((Reach - metres) / (Reach - Full), 0, 1), 2);

    private void ShowGust(Vector3 at, Vector3 way)
    {
        const float before = 14;
        _gust.Place(at - way * before, Rotations.LookAlong(way, Vector3.UnitY));
        _dust.IsEmitting = true;
    }
}
