namespace Fenwaith.Game;

/// <summary>
/// Touch joystick for driving. It has eight directions at full speed or, in analog mode, a speed that increases with the finger's distance
/// from the centre.
/// </summary>
public class DigitalJoyuUI : Joy
{
    /// <summary>Distance from the centre within which a finger has no effect, as a fraction of the joystick's diagonal.</summary>
    private const float DeadZone = 0.15f;

    /// <summary>Sine of the angle at which the direction changes, halfway between an axis and the next diagonal.</summary>
    private static readonly float _axisThreshold = MathF.Sin(MathF.PI / 8);

    /// <summary>The knob under the finger.</summary>
    public required Node CenterJoy { get; init; }

    /// <summary>Throttle and steering. Forward and right are positive.</summary>
    public float axisVertical { get; private set; }
    public float axisHorizontal { get; private set; }

    private Vector2 Middle => new(Node.Position.X, Node.Position.Y);
    private float Diagonal => Node.Area.Size.Length();

    public override void Restart()
    {
        base.Restart();
        SetAxes(default, default);
    }

    public override void Frame()
    {
        if (WindowManager.IsActiveWindowGameMenuOrOptions) Restart();
        else base.Frame();
    }

    /// <summary>Also accepts a thumb that just misses the joystick, or that was already there before the start.</summary>
    protected override bool Accepts(in Touch touch) =>
        touch.StartWidget?.Node == Node || (touch.StartWidget == null && Vector2.Distance(touch.Position, Middle) <= Diagonal);

    protected override void UpdateTouch(in Touch touch)
    {
        var way = touch.Position - Middle;
        var half = Node.Area.Size.X / 2;
        var length = way.Length();
        if (length < Diagonal * DeadZone) SetAxes(default, way);
        else if (UserSettings.Instance.JoyType == JoyTypeEnum.Analog) SetAxes(way / Math.Max(length, half), way);
        else SetAxes(new(ToDigital(way.X / length), ToDigital(way.Y / length)), way);
    }

    private static float ToDigital(float part) => MathF.Abs(part) > _axisThreshold ? MathF.Sign(part) : 0;

    private void SetAxes(Vector2 axes, Vector2 way)
    {
        (axisHorizontal, axisVertical) = (axes.X, axes.Y);
        var room = (Node.Area.Size.X - CenterJoy.Area.Size.X) / 2;
        CenterJoy.LocalPosition = new(way.Length() > room ? Vector2.Normalize(way) * room : way, 0);
    }
}
