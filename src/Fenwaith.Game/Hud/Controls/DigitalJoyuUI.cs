namespace Fenwaith.Game;

/// <summary>
/// Touch joystick for driving. It either has eight directions at full speed, or, in analog mode, the speed increases with the finger's
/// distance from the centre.
/// </summary>
public class DigitalJoyuUI : Joy
{
    /// <summary>
    /// Distance from the joystick's centre within which a finger has no effect, as a fraction of the joystick's diagonal.
    /// </summary>
    private const float DeadZone = 0.15f;

    /// <summary>Sine of the angle at which the joystick switches from a straight direction to the next diagonal one.</summary>
    private static readonly float _axisThreshold = MathF.Sin(MathF.PI / 8);

    /// <summary>The joystick's knob, which follows the finger.</summary>
    public required Node CenterJoy { get; init; }

    /// <summary>Throttle from -1 to 1. Forward is positive.</summary>
    public float axisVertical { get; private set; }

    /// <summary>Steering from -1 to 1. Right is positive.</summary>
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

    /// <summary>Also accepts a thumb that just misses the joystick, or that was on the screen before the battle started.</summary>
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
