namespace Fenwaith.Content;

/// <summary>The window in which players arrange the controls for battles. Fixed ones are faint.</summary>
public static class ArrangeControlsWindow
{
    // Space at the top for the minimap, the score and this window's own panel.
    private const float ReservedHeight = 230;

    [Resource("DynaUI/Windows/ArrangeControls")]
    internal static Node Build()
    {
        // the area is only shown while the player moves a control
        var background = new RoundedPanel { Color = Color.White.Fade(0.05f), Radius = Theme.Radius }.WithSelectionOutline();
        var movementArea = Layout.CreateStretchedNode("Room", background, isOn: false);
        movementArea.Area.OffsetLow = new(Theme.Gap);
        movementArea.Area.OffsetHigh = new(-Theme.Gap, -ReservedHeight);
        var editIndicator = CreateEditIndicator();
        var editor = new InGameControlsEditor
        {
            Joystick = MakeMovable(HudButtons.BuildJoystick(HudButtons.BuildKnob())),
            FireButton = MakeMovable(HudButtons.BuildFireButton()),
            FireLightButton = MakeMovable(HudButtons.BuildLightFireButton()),
            FireRocketsButton = MakeMovable(HudButtons.BuildRocketButton()),
            ShieldButton = MakeMovable(HudButtons.BuildShieldButton(), isEditShown: false),
            EditIndicator = editIndicator,
        };
        editor.FireLightButton.IsOn = false; // because battles never show it
        return Dialogs.BuildModalWindow("ArrangeControls", editor, new Node("Board").Fill().WithChildren(
            BuildFixedControls(),
            movementArea,
            editor.Joystick,
            editor.ShieldButton,
            editor.FireRocketsButton,
            editor.FireLightButton,
            editor.FireButton,
            BuildPanel(editor)));

        Node MakeMovable(Node control, bool isEditShown = true) =>
            control.With(new DragInGameControl { Indicator = movementArea, Moved = isEditShown ? editIndicator.ShowAsEdited : null });
    }

    private static Node BuildFixedControls() => new Node("Fixed") { new Fade { Opacity = 0.3f } }.Fill().WithChildren(
        HudButtons.BuildScopeButton(),
        HudButtons.BuildCameraButton(),
        HudButtons.BuildAimAssistButton().WithChildren(new Node("Sign") { new Icon { Shape = IconSet.AimAssist } }.Fill(10)),
        HudButtons.BuildAimLockButton(),
        StatusPanel.BuildPlaceholder());

    private static Node BuildPanel(InGameControlsEditor editor)
    {
        var panel = Dialogs.BuildPlainFrame(Pages.SidePanelWidth,
            Layout.Text(UiText.ScreenButtons, Theme.TitleFontSize, weight: FontWeight.Bold, alignment: Alignment.Centre),
            Dialogs.BuildMessageText(UiText.ArrangeButtonsHint),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildSecondaryButton(UiText.Reset, editor.OnClickSetDefault),
                Buttons.BuildPrimaryButton(UiText.Done, editor.OnClickConfirm, height: Buttons.SecondaryButtonHeight)),
            Dialogs.BuildCloseButton(editor.Hide),
            editor.EditIndicator.Node.Pin(PinPoint.TopLeft, 22, 20));
        return panel.Gap(12).Pad(30, 22).Pin(PinPoint.Top, insetY: Theme.ScreenMargin);
    }

    /// <summary>Lights up while the player has moved controls. With a motion controller, a click opens its keys.</summary>
    public static LayoutIndicator CreateEditIndicator()
    {
        var icon = new Icon { Shape = IconSet.Layout };
        var editIndicator = new LayoutIndicator { Icon = icon, EditedColor = Theme.PrimaryColor, DefaultColor = Theme.FaintText };
        var node = Layout.CentreInSquare(32, new Node("Sign") { icon }.Size(28, 28)).Named("EditorSwitch");
        editIndicator.PlaceOn(node);
        if (ExternalServices.IsAvailable(ExternalServices.MotionController))
            node.Add(new Button { Clicked = ControllerKeyEditor.Open });
        return editIndicator;
    }
}
