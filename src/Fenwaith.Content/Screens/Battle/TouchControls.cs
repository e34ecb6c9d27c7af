namespace Fenwaith.Content;

/// <summary>Creates the joystick, the strafe buttons for robots, and the area for aiming and firing on touch screens.</summary>
public static class TouchControls
{
    public static TouchInput Create(PlayerCommands commands, PanelGameChat chat)
    {
        var cameraPad = new CameraTouchPad { IgnoresTapAt = chat.BlocksTapAt }.PlaceOn(new Node("CameraTouchPad"));
        var fireArea = CreateFireArea(commands, cameraPad);
        var joystick = CreateJoystick(commands);
        return new()
        {
            Node = new Node("Touch").Fill().WithChildren(cameraPad.Node, fireArea.Node, joystick.Node),
            Joystick = joystick,
            CameraPad = cameraPad,
            Shooting = fireArea,
        };
    }

    private static DriveJoystick CreateJoystick(PlayerCommands commands)
    {
        var knob = HudButtons.BuildKnob();
        var strafeRules = new VisibilityRules();
        var leftButton = BuildStrafeButton(commands, StrafeButton.StrafeType.Left, IconSet.StrafeLeft);
        var rightButton = BuildStrafeButton(commands, StrafeButton.StrafeType.Right, IconSet.StrafeRight);
        return new DriveJoystick { Knob = knob }.PlaceOn(HudButtons.BuildJoystick(knob).With(strafeRules).WithChildren(
            strafeRules.ShowIf(CanStrafe, leftButton.Pin(PinPoint.TopLeft, insetY: -43)),
            strafeRules.ShowIf(CanStrafe, rightButton.Pin(PinPoint.TopRight, insetY: -43))));
    }

    /// <summary>Whether the player's vehicle can strafe. Only robots on the ground can; flying vehicles can't.</summary>
    public static bool CanStrafe() => GameManager.Instance?.Vehicles.Own?.Drive is TrackStrafeController;

    private static Node BuildStrafeButton(PlayerCommands commands, StrafeButton.StrafeType direction, VectorIcon icon)
    {
        var controller = new StrafeButton { Commands = commands, Direction = direction };
        return RoundButtons.Build($"Strafe{direction}", 31, icon, Color.White.Fade(0.2f), "").With(controller)
            .WhenPressed(controller.OnPressed, controller.OnReleased);
    }

    /// <summary>The area for firing, with a ring that expands where the player has tapped.</summary>
    private static Shooting CreateFireArea(PlayerCommands commands, CameraTouchPad cameraPad)
    {
        var ring = new Arc { Width = 4, Color = Theme.PrimaryColor };
        var expandAnimation = new Animation(0.667f, (node, progress) =>
        {
            node.LocalScale = new(0.45f + 0.55f * MathF.Sqrt(progress));
            ring.Color = Theme.PrimaryColor.Fade(1 - progress * progress);
        });
        var tapMark = new BriefFlash { Seconds = 0.667f, Animator = new() { { "state", 1, expandAnimation } } };
        tapMark.PlaceOn(new Node("Tap", size: new(84), isOn: false) { ring, tapMark.Animator });
        return new Shooting { Commands = commands, TapArea = cameraPad, TapMark = tapMark }
            .PlaceOn(new Node("Shooting") { tapMark.Node }.Fill());
    }
}
