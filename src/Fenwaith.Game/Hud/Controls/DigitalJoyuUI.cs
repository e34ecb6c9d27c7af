namespace Fenwaith.Game;

/// <summary>
/// Touch joystick for driving. It either has eight directions at full speed, or, in analog mode, the speed increases with the finger's
/// distance from the centre.
/// </summary>
public partial class DigitalJoyuUI : Joy
{
    /// <summary>
    /// Distance from the joystick's centre within which a finger has no effect, as a fraction of the joystick's diagonal.
    /// </summary>
    private const float DeadZone = 0.15f;

    /// <summary>Sine of the angle at which the joystick switches from a straight direction to the next diagonal one.</summary>
    private static readonly float _axisThreshold = MathF.Sin(MathF.PI / 8);

    /// <summary>The joystick's knob, which follows the finger.</summary>
    public required Node Knob { get; init; }

    /// <summary>Throttle from -1 to 1. Forward is positive.</summary>
    public float Throttle { get; private set; }

    /// <summary>Steering from -1 to 1. Right is positive.</summary>
    public float Steering { get; private set; }

    private Vector2 Centre => new(Node.Position.X, Node.Position.Y);
    private float JoystickDiagonal => Node.Area.Size.Length();

    public override void Release()
    {
        base.Release();
        SetAxes(default, default);
    }

    public override void OnFrame()
    {
        if (WindowManager.IsActiveWindowGameMenuOrOptions) Release();
        else base.OnFrame();
    }

    /// <summary>Also accepts a thumb that just misses the joystick, or that was on the screen before the battle started.</summary>
    protected override bool AcceptsTouch(in Touch touch) =>
        touch.StartWidget?.Node == Node || (touch.StartWidget == null && Vector2.Distance(touch.Position, Centre) <= JoystickDiagonal);

    protected override void UpdateTouch(in Touch touch)
    {
        var offset = touch.Position - Centre;
        var radius = Node.Area.Size.X / 2;
        var distance = offset.Length();
        if (distance < JoystickDiagonal * DeadZone) SetAxes(default, offset);
        else if (UserSettings.Instance.JoyType == JoyTypeEnum.Analog) SetAxes(offset / Math.Max(distance, radius), offset);
        else SetAxes(new(ToDigitalAxis(offset.X / distance), ToDigitalAxis(offset.Y / distance)), offset);
    }

    private static float ToDigitalAxis(float axis) => MathF.Abs(axis) > _axisThreshold ? MathF.Sign(axis) : 0;

    private void SetAxes(Vector2 axes, Vector2 fingerOffset)
    {
        (Steering, Throttle) = (axes.X, axes.Y);
        var maxOffset = (Node.Area.Size.X - Knob.Area.Size.X) / 2;
        Knob.LocalPosition = new(fingerOffset.Length() > maxOffset ? Vector2.Normalize(fingerOffset) * maxOffset : fingerOffset, 0);
    }
}
