namespace Fenwaith.Content;

/// <summary>
/// The window in which players arrange the on-screen controls for battles. Controls that can't be moved are shown faintly.
/// </summary>
public static class ArrangeControlsWindow
{
    /// <summary>Height of the area at the top that is reserved for the minimap, the score and this window's own panel.</summary>
    private const float ReservedHeight = 230;

    [Resource("DynaUI/Windows/ArrangeControls")]
    internal static Node Build()
    {
        var ground = new RoundBox { Color = Color.White.Fade(0.05f), Radius = Theme.Radius }.Outlined();
        var room = Frames.Stretched("Room", ground, on: false);
        room.Area.OffsetLow = new(Theme.Gap);
        room.Area.OffsetHigh = new(-Theme.Gap, -ReservedHeight);
        var changed = Switch();
        var layout = changed.Get<SwitchEditor>()!;
        var editor = new InGameControlsEditor
        {
            Joystick = Movable(HudButtons.BuildJoystick(out _)),
            FireButton = Movable(HudButtons.Fire(out _)),
            FireLightButton = Movable(HudButtons.LightFire()),
            FireRocketsButton = Movable(HudButtons.Rocket(out _)),
            ShieldButton = Movable(HudButtons.BuildShieldButton(out _), counts: false),
            EditorSwitch = layout,
        };
        editor.FireLightButton.IsOn = false; // this button is hidden in battles too
        return Dialogs.Modal("ArrangeControls", editor, new Node("Board").Fill().And(
            Fixed(),
            room,
            editor.Joystick,
            editor.ShieldButton,
            editor.FireRocketsButton,
            editor.FireLightButton,
            editor.FireButton,
            BuildPanel(editor, changed)));

        Node Movable(Node control, bool counts = true) =>
            control.With(new DragInGameControl { Indicator = room, Moved = counts ? layout.SetAsEdited : null });
    }

    private static Node Fixed() => new Node("Fixed") { new Fade { Opacity = 0.3f } }.Fill().And(
        HudButtons.Sniper(),
        HudButtons.BuildCameraButton(),
        HudButtons.AimHelp().And(new Node("Sign") { new Icon { Shape = IconSet.AimHelp } }.Fill(10)),
        HudButtons.LockAim(),
        BattleScreen.StatusPlaceholder());

    private static Node BuildPanel(InGameControlsEditor editor, Node changed)
    {
        var panel = Dialogs.Plain(Dialogs.SidePanelWidth,
            Kit.Text(Words.ScreenButtons, Theme.Title, weight: FontWeight.Bold, side: 0),
            Dialogs.MessageText(Words.ArrangeReason),
            Dialogs.Answers(
                Buttons.Secondary(Words.Reset, editor.OnClickSetDefault),
                Buttons.Main(Words.Done, editor.OnClickConfirm, height: Buttons.SecondaryHeight)),
            Dialogs.CloseButton(editor.Hide),
            changed.Pin(0, 1, 22, 20));
        return panel.Gap(12).Pad(30, 22).Pin(0.5f, 1, 0, Theme.ScreenMargin);
    }

    /// <summary>
    /// An icon that lights up while the player uses their own layout of the on-screen controls. If motion controllers are supported, it is
    /// also a button that opens the window for assigning their keys.
    /// </summary>
    public static Node Switch()
    {
        var sign = new Icon { Shape = IconSet.Layout };
        var look = new SwitchEditor { image = sign, EditorOnColor = Theme.Action, EditorOffColor = Theme.Faint };
        var picture = Kit.Middle(32, new Node("Sign") { sign }.Size(28, 28)).With(look).Named("EditorSwitch");
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            picture.Add(new Button { Clicked = SwitchEditor.OnClickSwitchEditor });
        return picture;
    }
}
