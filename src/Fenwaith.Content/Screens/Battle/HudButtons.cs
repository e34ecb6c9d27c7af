namespace Fenwaith.Content;

/// <summary>Creates the round buttons of the battle HUD, and the joystick for touch screens.</summary>
public static class HudButtons
{
    private const float JoystickSize = 220, KnobSize = 88;

    private static bool HasTouchScreen => SystemUtils.IsMobilePlatform;

    /// <summary>
    /// Scale of the buttons. They are larger on touch screens. For players with a keyboard and mouse, they only show keys and cooldowns.
    /// </summary>
    public static float Scale => HasTouchScreen ? 1.3f : 1;

    public static Node Fire(out Arc ring) =>
        LowerRightButton("Fire", 61, 34, 69, IconSet.Shell, Theme.Action, Words.LeftButton, out ring);

    /// <summary>The button that fires only the light guns. It is always hidden, because the main fire button fires them too.</summary>
    public static Node LightFire() => LowerRightButton("LightFire", 24, 257, 187, IconSet.Shell, Theme.Action, "N", out _);

    public static Node Rocket(out Arc ring) =>
        LowerRightButton("Rocket", 43, 172, 50, IconSet.Rocket, Theme.Good, Words.RightButton, out ring);
    public static Node BuildShieldButton(out Arc ring) =>
        LowerRightButton("Shield", 33, 280, 48, IconSet.Shield, Theme.Friend, "F", out ring);
    public static Node Sniper() =>
        LowerRightButton("Sniper", 31, 22, HasTouchScreen ? 208 : 229, IconSet.Scope, Color.White.Fade(0.3f), "Shift", out _);

    /// <summary>
    /// The camera button, above the scope button. On touch screens, it is beside the scope button, so that the space above stays free for
    /// flag markers.
    /// </summary>
    public static Node BuildCameraButton()
    {
        var (inX, inY) = HasTouchScreen ? (94, 215) : (29, 318);
        return LowerRightButton("Camera", 24, inX, inY, IconSet.Camera, Color.White.Fade(0.2f), Words.Wheel, out _);
    }

    public static Node AimHelp() => LowerRightButton("AimHelp", 24, 364, 57, new(), Color.White.Fade(0.2f), "H", out _);

    public static Node LockAim() =>
        LowerRightButton("LockAim", 24, 430, 57, IconSet.Lock, Color.White.Fade(0.2f), "R", out _);

    /// <summary>
    /// The button with which robots strafe to the left. On touch screens, the strafe buttons are above the joystick instead.
    /// </summary>
    public static Node SidestepLeft() =>
        LowerRightButton("AsideLeft", 24, 562, 57, IconSet.AsideLeft, Color.White.Fade(0.2f), "Q", out _);
    public static Node SidestepRight() =>
        LowerRightButton("AsideRight", 24, 496, 57, IconSet.AsideRight, Color.White.Fade(0.2f), "E", out _);

    /// <summary>The touch joystick: a knob in a ring with four arrows.</summary>
    public static Node BuildJoystick(out Node knob)
    {
        var top = new RoundBox
        {
            Radius = KnobSize / 2,
            Color = 0x46546D,
            Bottom = 0x2B374C,
            BorderColor = Theme.Rim,
            LineBottom = Theme.RimBottom,
            ShadowBlur = 12,
        };
        var ground = new RoundBox { Color = Theme.Panel.Fade(0.55f), Radius = JoystickSize / 2, ShadowBlur = 10 };
        var pad = new Node("Joystick", size: new(JoystickSize)) { ground, new Button(), Frames.Track() };
        for (var turn = 0; turn < 360; turn += 90)
        {
            var tip = new Node("Tip", size: new(20)) { new Icon { Shape = IconSet.Left, Color = Theme.Soft } }.Pin(0, 0.5f, 16);
            pad.Add(new Node("Way", turn: new(0, 0, turn), size: new(JoystickSize)) { tip });
        }
        knob = new Node("Knob", size: new(KnobSize)) { top };
        return pad.And(knob);
    }

    /// <summary>Creates a button at the given distance from the lower right corner of the screen.</summary>
    private static Node LowerRightButton(
        string name, float radius, float inX, float inY, VectorIcon sign, Color ring, string key, out Arc ready) =>
        Frames.RingButton(name, radius * Scale, sign, ring, key, out ready).Pin(1, 0, inX * Scale, inY * Scale);
}
