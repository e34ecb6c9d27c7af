namespace Fenwaith.Content;

/// <summary>
/// Creates the controls for touch screens: the joystick, above it two strafe buttons for robots, and the area for rotating the camera and
/// firing.
/// </summary>
public static class TouchControls
{
    public static Node Build()
    {
        var cameraPad = new JoyController();
        return new Node("Touch").Fill().WithChildren(new Node("CameraTouchPad") { cameraPad }, BuildFireArea(cameraPad), BuildJoystick());
    }

    private static Node BuildJoystick()
    {
        var knob = HudButtons.BuildKnob();
        var strafeRules = new VisibilityRules();
        return HudButtons.BuildJoystick(knob).With(new DigitalJoyuUI { CenterJoy = knob }, strafeRules).WithChildren(
            strafeRules.ShowIf(CanStrafe, BuildStrafeButton(StrafeButtonController.StrafeType.Left, IconSet.StrafeLeft).Pin(0, 1, 0, -43)),
            strafeRules.ShowIf(CanStrafe,
                BuildStrafeButton(StrafeButtonController.StrafeType.Right, IconSet.StrafeRight).Pin(1, 1, 0, -43)));
    }

    /// <summary>Whether the player's vehicle can strafe. Only robots on the ground can; flying vehicles can't.</summary>
    public static bool CanStrafe() => GameManager.Instance?.Vehicles.Own?.ParametersController is TrackStrafeController;

    private static Node BuildStrafeButton(StrafeButtonController.StrafeType direction, VectorIcon icon)
    {
        var controller = new StrafeButtonController { TypeOfStrafe = direction };
        var node = RoundButtons.Build($"Strafe{direction}", 31, icon, Color.White.Fade(0.2f), "").With(controller);
        var button = node.Get<Button>()!;
        button.Pressed = controller.OnEnterStrafeButton;
        button.Released = controller.OnLeaveStrafeButton;
        return node;
    }

    /// <summary>The area for firing, with a ring that expands where the player has tapped.</summary>
    private static Node BuildFireArea(JoyController cameraPad)
    {
        var ring = new Arc { Width = 4, Color = Theme.PrimaryColor };
        var expandAnimation = new Animation(0.667f, (node, progress) =>
        {
            node.LocalScale = new(0.45f + 0.55f * MathF.Sqrt(progress));
            ring.Color = Theme.PrimaryColor.Fade(1 - progress * progress);
        });
        var tapMark = new BriefFlash { Seconds = 0.667f, Animator = new() { { "state", 1, expandAnimation } } };
        tapMark.PlaceOn(new Node("Tap", size: new(84), isOn: false) { ring, tapMark.Animator });
        return new Node("Shooting") { new Shooting { joy = cameraPad, TapMark = tapMark }, tapMark.Node }.Fill();
    }
}
