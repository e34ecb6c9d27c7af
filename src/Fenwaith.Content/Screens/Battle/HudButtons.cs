namespace Fenwaith.Content;

/// <summary>Creates the round buttons of the battle HUD, and the joystick for touch screens.</summary>
public static class HudButtons
{
    private const float JoystickSize = 220, KnobSize = 88;

    private static bool HasTouchScreen => SystemUtils.IsMobilePlatform;

    /// <summary>Scale of the buttons. With a keyboard, they only show keys and cooldowns, so they are smaller.</summary>
    public static float Scale => HasTouchScreen ? 1.3f : 1;

    public static Node BuildFireButton() =>
        BuildLowerRightButton("Fire", radius: 61, inset: new(34, 69), IconSet.Shell, Theme.PrimaryColor, UiText.LeftButton);

    /// <summary>Fires only the light guns. Battles hide it, because the main fire button fires them too.</summary>
    public static Node BuildLightFireButton() =>
        BuildLowerRightButton("LightFire", radius: 24, inset: new(257, 187), IconSet.Shell, Theme.PrimaryColor, "N");

    public static Node BuildRocketButton() =>
        BuildLowerRightButton("Rocket", radius: 43, inset: new(172, 50), IconSet.Rocket, Theme.SuccessColor, UiText.RightButton);
    public static Node BuildShieldButton() =>
        BuildLowerRightButton("Shield", radius: 33, inset: new(280, 48), IconSet.Shield, Theme.Friend, "F");

    public static Node BuildScopeButton()
    {
        var inset = new Vector2(22, HasTouchScreen ? 208 : 229);
        return BuildLowerRightButton("Sniper", radius: 31, inset, IconSet.Scope, Color.White.Fade(0.3f), "Shift");
    }

    /// <summary>The camera button. On touch screens, the space above the scope button stays free for flag markers.</summary>
    public static Node BuildCameraButton()
    {
        var inset = HasTouchScreen ? new Vector2(94, 215) : new(29, 318);
        return BuildLowerRightButton("Camera", radius: 24, inset, IconSet.Camera, Color.White.Fade(0.2f), UiText.Wheel);
    }

    /// <summary>The button for aim assist. Its icon depends on the mode, so it is added elsewhere.</summary>
    public static Node BuildAimAssistButton() =>
        BuildLowerRightButton("AimHelp", radius: 24, inset: new(364, 57), icon: new(), Color.White.Fade(0.2f), "H");

    public static Node BuildAimLockButton() =>
        BuildLowerRightButton("LockAim", radius: 24, inset: new(430, 57), IconSet.Lock, Color.White.Fade(0.2f), "R");

    /// <summary>Lets robots strafe to the left. On touch screens, the strafe buttons are above the joystick instead.</summary>
    public static Node BuildStrafeLeftButton() =>
        BuildLowerRightButton("AsideLeft", radius: 24, inset: new(562, 57), IconSet.StrafeLeft, Color.White.Fade(0.2f), "Q");
    public static Node BuildStrafeRightButton() =>
        BuildLowerRightButton("AsideRight", radius: 24, inset: new(496, 57), IconSet.StrafeRight, Color.White.Fade(0.2f), "E");

    /// <summary>The touch joystick: a knob in a ring with four arrows.</summary>
    public static Node BuildJoystick(Node knob)
    {
        var background = new RoundedPanel { Color = Theme.PanelColor.Fade(0.55f), Radius = JoystickSize / 2, ShadowBlur = 10 };
        var touchTarget = new Button(); // takes the touches, so that they don't fire the gun
        var node = new Node("Joystick", size: new(JoystickSize)) { background, touchTarget, RoundButtons.BuildRingTrack() };
        for (var angle = 0; angle < 360; angle += 90)
        {
            var arrow = new Node("Tip", size: new(20)) { new Icon { Shape = IconSet.Left, Color = Theme.MutedText } }.Pin(PinPoint.Left, 16);
            node.Add(new Node("Way", rotation: new(0, 0, angle), size: new(JoystickSize)) { arrow });
        }
        return node.WithChildren(knob);
    }

    public static Node BuildKnob()
    {
        var background = new RoundedPanel
        {
            Radius = KnobSize / 2,
            Color = 0x46546D,
            BottomColor = 0x2B374C,
            BorderColor = Theme.BorderColor,
            BorderBottomColor = Theme.BorderBottom,
            ShadowBlur = 12,
        };
        return new("Knob", size: new(KnobSize)) { background };
    }

    /// <param name="inset">Distance from the lower right corner of the screen.</param>
    private static Node BuildLowerRightButton(
        string name, float radius, Vector2 inset, VectorIcon icon, Color ringColor, string keyName) =>
        RoundButtons.Build(name, radius * Scale, icon, ringColor, keyName).Pin(PinPoint.BottomRight, inset.X * Scale, inset.Y * Scale);
}
