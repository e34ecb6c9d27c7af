namespace Fenwaith.Content;

/// <summary>Keeps flying vehicles, which can rise over the rock at the border, on the map.</summary>
public sealed class BorderWind : Component
{
    private const float StartDistance = 30; // metres from the edge of the map at which the wind begins
    private const float FullStrengthDistance = 4; // metres from the edge at which it is strongest
    private const float MaxWindSpeed = 45; // metres per second

    private readonly Emitter _dust = new()
    {
        Shape = ParticleShape.Dust, HasDustColor = true, IsEmitting = false, EmissionRate = 42, Loops = true, Lifetime = 1.1f,
        StartSpeed = 24, SpreadAngle = 12,
        StartRadius = 5, StartSize = 1.7f,
        StartColor = Color.White.Fade(0.6f), EndColor = Color.White.Fade(0),
    };

    private Node _gustNode = null!;

    public override void OnCreated() => Node.Add(_gustNode = new Node("Gust") { _dust });

    public override void OnFrame()
    {
        _dust.IsEmitting = false;
        if (!GameManager.IsReady) return;
        foreach (var vehicle in GameManager.Instance!.Vehicles.All)
        {
            if (vehicle is not { IsDestroyed: false, Drive: FlightParameters flightParameters }) continue;
            var position = vehicle.Node.Position;
            var wind = new Vector3(
                GetWindStrength(position.X) - GetWindStrength(Ground.Size - position.X), 0,
                GetWindStrength(position.Z) - GetWindStrength(Ground.Size - position.Z));
            flightParameters.WindVelocity = wind * MaxWindSpeed;
            if (vehicle.IsMine && wind != default) ShowGust(position, Vector3.Normalize(wind));
        }
    }

    /// <summary>Returns the strength of the wind: 0 without wind, and 1 where no vehicle can fly any farther.</summary>
    private static float GetWindStrength(float edgeDistance) =>
        MathF.Pow(Math.Clamp((StartDistance - edgeDistance) / (StartDistance - FullStrengthDistance), 0, 1), 2);

    private void ShowGust(Vector3 position, Vector3 direction)
    {
        const float upwindDistance = 14;
        _gustNode.Place(position - direction * upwindDistance, Rotations.LookAlong(direction, Vector3.UnitY));
        _dust.IsEmitting = true;
    }
}
