namespace Fenwaith.Game;

/// <summary>
/// Lets players move the controls on the screen to where their fingers reach them. It stands in for the options,
/// which come back after it.
/// </summary>
public sealed class InGameControlsEditor : Component
{
    private const MainMenuPanelsSide Whole = (MainMenuPanelsSide)~0;

    public required Node Joystick { get; init; }
    public required Node FireButton { get; init; }
    public required Node FireLightButton { get; init; }
    public required Node FireRocketsButton { get; init; }
    public required Node ShieldButton { get; init; }
    public required SwitchEditor EditorSwitch { get; init; }

    /// <summary>From the options of the menu or of a battle.</summary>
    public static void Open()
    {
        if (MenuManager.Instance is { } menu)
        {
            menu.PlayAnimation(PanelState.OptionsPanelName);
            menu.ShowSides(Whole, isOn: false);
        }
        WindowManager.HideWindowOptions();
        WindowManager.ShowWindowArrangeControls()?.Show();
    }

    /// <summary>Moves nothing that the player has not confirmed.</summary>
    public void Hide()
    {
        WindowManager.HideWindowArrangeControls();
        if (MenuManager.Instance is { } menu) menu.PlayAnimation(PanelState.OptionsPanelName);
        else WindowManager.ShowWindowOptions();
    }

    public void OnClickConfirm()
    {
        ControlLayout.Keep(Joystick, FireButton, FireLightButton, FireRocketsButton, ShieldButton);
        BackEndManager.Instance?.SaveArangeControl();
        GameGuiManager.Instance?.gameHudController.SetupDigitalJoy();
        Hide();
    }

    /// <summary>Counts at once.</summary>
    public void OnClickSetDefault()
    {
        ControlLayout.Reset();
        ControlLayout.Show(Joystick, FireButton, FireLightButton, FireRocketsButton, ShieldButton);
        EditorSwitch.SetAsDefault();
        GameGuiManager.Instance?.gameHudController.SetupDigitalJoy();
    }

    private void Show()
    {
        ControlLayout.Show(Joystick, FireButton, FireLightButton, FireRocketsButton, ShieldButton);
        EditorSwitch.Setup();
    }
}
