namespace Fenwaith.Game;

/// <summary>
/// Window in which players can move the touch controls to positions that suit their fingers. It replaces the options window, which opens
/// again afterwards.
/// </summary>
public sealed class InGameControlsEditor : Component
{
    private readonly UserSettings _settings = UserSettings.Instance;

    public required Node Joystick { get; init; }
    public required Node FireButton { get; init; }
    public required Node FireLightButton { get; init; }
    public required Node FireRocketsButton { get; init; }
    public required Node ShieldButton { get; init; }
    public required SwitchEditor EditorSwitch { get; init; }

    private (ControlSetting Setting, Node Control)[] MovableControls =>
    [
        (ControlSetting.Joystick, Joystick),
        (ControlSetting.Fire, FireButton),
        (ControlSetting.LightFire, FireLightButton),
        (ControlSetting.Rocket, FireRocketsButton),
        (ControlSetting.Shield, ShieldButton),
    ];

    /// <summary>Opens the editor from the options, in the menu or in a battle.</summary>
    public static void Open()
    {
        if (MenuManager.Instance is { } menu)
        {
            menu.PlayAnimation(PanelState.OptionsPanelName);
            HangarFrame.SetVisible(HangarFrame.AllSides, isVisible: false);
        }
        GameWindow.Options.Hide();
        GameWindow.ArrangeControls.Show<InGameControlsEditor>()?.Show();
    }

    /// <summary>Closes the editor. Changes that the player hasn't confirmed are discarded.</summary>
    public void Hide()
    {
        GameWindow.ArrangeControls.Hide();
        if (MenuManager.Instance is { } menu) menu.PlayAnimation(PanelState.OptionsPanelName);
        else WindowManager.ShowWindowOptions();
    }

    public void OnClickConfirm()
    {
        foreach (var (setting, control) in MovableControls)
            if (setting != ControlSetting.LightFire || control.IsOn) setting.Save(control, _settings);
        BackEndManager.Instance?.Settings.UploadTouchControls();
        ArrangeControlsOfBattle();
        Hide();
    }

    /// <summary>Restores the default positions and saves them immediately.</summary>
    public void OnClickSetDefault()
    {
        foreach (var (setting, _) in MovableControls) setting.Reset(_settings);
        PlaceControls();
        EditorSwitch.SetAsDefault();
        ArrangeControlsOfBattle();
    }

    /// <summary>Moves the controls of the current battle. In the menu, there are none.</summary>
    private static void ArrangeControlsOfBattle() => GameGuiManager.Instance?.ControlPanel.ArrangeTouchControls();

    private void Show()
    {
        PlaceControls();
        EditorSwitch.Setup();
    }

    private void PlaceControls()
    {
        foreach (var (setting, control) in MovableControls) setting.Place(control, _settings);
    }
}
