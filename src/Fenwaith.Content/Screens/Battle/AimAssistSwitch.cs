namespace Fenwaith.Content;

/// <summary>
/// The button that switches between the modes of aim assist. The name of the new mode appears above the button for a moment.
/// </summary>
public static class AimAssistSwitch
{
    private const float BlinkSeconds = 0.35f;

    /// <param name="notice">Shows the name of the new mode.</param>
    public static AutoAimSwitcher Create(PlayerCommands commands, BriefNotice notice)
    {
        var fade = new Fade();
        var switcher = new AutoAimSwitcher
        {
            CameraModes =
            [
                CreateView(UiText.AimAssistIsOff, IconSet.AimAssistOff, Theme.FaintText),
                CreateView(UiText.AimAssistForHeightOnly, IconSet.AimAssist, Theme.TextColor),
                CreateView(UiText.AutoAimIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            ],
            GunMode = CreateView(UiText.AimAssistIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            Notice = notice,
            ClickBlocker = new Node("Cover") { new Button() }.Fill(),
            BlinkingAnimations = new()
            {
                { "State", 1, new(BlinkSeconds, (_, progress) => fade.Opacity = 0.6f + 0.4f * MathF.Cos(progress * MathF.Tau), Loops: true) },
                { "State", 0, new(0, (_, _) => fade.Opacity = 1) },
            },
        };
        AutoAimSwitcher.ModeView[] views = [.. switcher.CameraModes, switcher.GunMode];
        var icons = new Node("Icons") { fade, switcher.BlinkingAnimations }.Fill().WithChildren([.. views.Select(static view => view.Icon)]);
        var button = HudButtons.BuildAimAssistButton().WithChildren(icons, switcher.ClickBlocker).WhenPressed(switcher.OnClick);
        var node = new Node("AimSwitch") { button }.Fill().WithChildren([.. views.Select(static view => view.Message)]);
        return switcher.PlaceOn(AddLockButton(node, commands));
    }

    /// <summary>
    /// Adds the button that locks aim assist on to one enemy. In rooms for veterans, the button is hidden while aim assist is off, because
    /// no enemy is marked then.
    /// </summary>
    private static Node AddLockButton(Node parent, PlayerCommands commands)
    {
        var rules = new VisibilityRules();
        var button = HudButtons.BuildAimLockButton().WhenPressed(commands.ToggleAimLock);
        var lockedRing = new Node("Locked") { new Arc { Width = 5, Color = Theme.PrimaryColor } }.Fill();
        button.GetRing().Node.Add(
            rules.ShowIf(static () => AssistedAimingController.Instance is { IsEnemyLocked: true }, lockedRing));
        return parent.With(rules).WithChildren(
            rules.ShowIf(static () => UserSettings.Instance.AimAssist != AimAssistMode.Off || !GameNetwork.IsVeteranRoom(), button));
    }

    private static AutoAimSwitcher.ModeView CreateView(Phrase text, VectorIcon icon, Color color)
    {
        var iconNode = new Node(text.Name, isOn: false) { new Icon { Shape = icon, Color = color } }.Fill(10);
        return new(iconNode, BuildMessage(text, icon, color));
    }

    private static Node BuildMessage(Phrase text, VectorIcon icon, Color color) =>
        StatusPanel.BuildState(text.Name, text, icon, color).Pin(PinPoint.BottomRight, 364 * HudButtons.Scale, 122 * HudButtons.Scale);
}
