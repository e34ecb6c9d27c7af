namespace Fenwaith.Content;

/// <summary>
/// Creates the controls for touch screens: the joystick, above it two strafe buttons for robots, and the area for rotating the camera and
/// firing.
/// </summary>
public static class TouchControls
{
    public static Node Build()
    {
        var view = new JoyController();
        return new Node("Touch").Fill().And(new Node("CameraTouchPad") { view }, BuildFireArea(view), BuildJoystick());
    }

    private static Node BuildJoystick()
    {
        var aside = new VisibilityRules();
        return HudButtons.BuildJoystick(out var knob).With(new DigitalJoyuUI { CenterJoy = knob }, aside).And(
            aside.If(CanStrafe, Strafe(StrafeButtonController.StrafeType.Left, IconSet.AsideLeft).Pin(0, 1, 0, -43)),
            aside.If(CanStrafe,
                Strafe(StrafeButtonController.StrafeType.Right, IconSet.AsideRight).Pin(1, 1, 0, -43)));
    }

    /// <summary>Whether the player's vehicle can strafe. Only robots on the ground can; flying vehicles can't.</summary>
    public static bool CanStrafe() => GameManager.Instance?.GetMyTankController()?.ParametersController is TrackStrafeController;

    private static Node Strafe(StrafeButtonController.StrafeType side, VectorIcon sign)
    {
        var strafe = new StrafeButtonController { TypeOfStrafe = side };
        var node = Frames.RingButton($"Strafe{side}", 31, sign, Color.White.Fade(0.2f), "", out _).With(strafe);
        var button = node.Get<Button>()!;
        button.Pressed = strafe.OnEnterStrafeButton;
        button.Released = strafe.OnLeaveStrafeButton;
        return node;
    }

    /// <summary>The area for firing, with a ring that expands where the player has tapped.</summary>
    private static Node BuildFireArea(JoyController view)
    {
        var ring = new Arc { Width = 4, Color = Theme.Action };
        var opening = new Animation(0.667f, (node, at) =>
        {
            node.LocalScale = new(0.45f + 0.55f * MathF.Sqrt(at));
            ring.Color = Theme.Action.Fade(1 - at * at);
        });
        var picture = new Node("Tap", size: new(84)) { ring, new Animator { { "state", 1, opening } } };
        return new Node("Shooting") { new Shooting { joy = view, shootbtn = picture }, picture }.Fill();
    }
}
