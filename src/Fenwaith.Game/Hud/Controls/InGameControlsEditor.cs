namespace Fenwaith.Game;

/// <summary>Window in which players can move the touch controls. It replaces the options for a while.</summary>
public sealed partial class InGameControlsEditor : Component
{
    private readonly UserSettings _settings = UserSettings.Instance;

    public required Node Joystick { get; init; }
    public required Node FireButton { get; init; }
    public required Node FireLightButton { get; init; }
    public required Node FireRocketsButton { get; init; }
    public required Node ShieldButton { get; init; }
    public required LayoutIndicator EditIndicator { get; init; }

    private (ControlSetting Setting, Node Control)[] MovableControls => field ??=
    [
        (ControlSetting.Joystick, Joystick),
        (ControlSetting.Fire, FireButton),
        (ControlSetting.LightFire, FireLightButton),
        (ControlSetting.Rocket, FireRocketsButton),
        (ControlSetting.Shield, ShieldButton),
    ];

    /// <summary>Opens the editor in place of the options, in the menu or in a battle.</summary>
    public static void Open()
    {
        if (MenuManager.Instance is { } menu)
        {
            menu.SidePanels.Toggle(PanelState.OptionsPanelName); // closes the options, from which players come here
            HangarFrame.SetVisible(HangarFrame.AllSides, isVisible: false);
        }
        GameWindow.Options.Hide();
        GameWindow.ArrangeControls.Show<InGameControlsEditor>()?.Refresh();
    }

    private void Refresh()
    {
        PlaceControls();
        EditIndicator.Refresh();
    }

    private void PlaceControls()
    {
        foreach (var (setting, control) in MovableControls) setting.Place(control, _settings);
    }

    /// <summary>Returns to the options, and discards changes that the player hasn't confirmed.</summary>
    public void Hide()
    {
        GameWindow.ArrangeControls.Hide();
        if (MenuManager.Instance is { } menu) menu.SidePanels.Toggle(PanelState.OptionsPanelName);
        else GameWindow.Options.Show();
    }

    public void OnClickConfirm()
    {
        foreach (var (setting, control) in MovableControls)
        {
            var isUsedInBattles = control.IsOn; // the light-fire button isn't
            if (isUsedInBattles) setting.Save(control, _settings);
        }
        BackEndManager.Instance?.Settings.UploadTouchControls();
        ArrangeControlsOfBattle();
        Hide();
    }

    /// <summary>Restores the default positions and saves them immediately.</summary>
    public void OnClickSetDefault()
    {
        foreach (var (setting, _) in MovableControls) setting.Reset(_settings);
        PlaceControls();
        EditIndicator.ShowAsDefault();
        ArrangeControlsOfBattle();
    }

    /// <summary>Moves the controls of the current battle. In the menu, there are none.</summary>
    private static void ArrangeControlsOfBattle() => GameGuiManager.Instance?.ControlPanel.ArrangeTouchControls();
}
