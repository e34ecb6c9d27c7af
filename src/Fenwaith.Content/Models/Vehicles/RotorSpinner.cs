namespace Fenwaith.Content;

/// <summary>Turns the rotors of a flying vehicle. Neighbouring rotors turn in opposite directions.</summary>
internal sealed class RotorSpinner : Component
{
    private const float DegreesPerSecond = 1300;

    private float _angle;

    public required ImmutableArray<Node> Blades { get; init; }

    public override void OnFrame()
    {
        _angle = (_angle + DegreesPerSecond * Clock.Delta) % 360;
        for (var i = 0; i < Blades.Length; i++) Blades[i].LocalAngles = new(0, i % 2 == 0 ? _angle : -_angle, 0);
    }
}
