namespace Fenwaith.Content;

/// <summary>The button that switches between the modes of aim assist, and the one that locks it on to one enemy.</summary>
public static class AimAssistSwitch
{
    /// <param name="notice">Shows the name of the new mode.</param>
    public static AutoAimSwitcher Create(PlayerCommands commands, BriefNotice notice)
    {
        var fade = new Fade();
        var switcher = new AutoAimSwitcher
        {
            // for most vehicles, aim assist turns the camera; guns that aim themselves have their own mode
            CameraModes =
            [
                CreateView(UiText.AimAssistIsOff, IconSet.AimAssistOff, Theme.FaintText),
                CreateView(UiText.AimAssistForHeightOnly, IconSet.AimAssist, Theme.TextColor),
                CreateView(UiText.AutoAimIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            ],
            GunMode = CreateView(UiText.AimAssistIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            Notice = notice,
            ClickBlocker = new Node("Cover") { new Button() }.Fill(),
            BlinkingAnimations = CreateBlinkingAnimator(fade),
        };
        AutoAimSwitcher.ModeView[] views = [.. switcher.CameraModes, switcher.GunMode];
        var icons = new Node("Icons") { fade, switcher.BlinkingAnimations }.Fill().WithChildren([.. views.Select(static view => view.Icon)]);
        var button = HudButtons.BuildAimAssistButton().WithChildren(icons, switcher.ClickBlocker).WhenPressed(switcher.OnClick);
        var node = new Node("AimSwitch") { button }.Fill().WithChildren([.. views.Select(static view => view.Message)]);
        return switcher.PlaceOn(AddLockButton(node, commands));
    }

    /// <summary>Lets the icon blink while the animation parameter "State" is 1.</summary>
    private static Animator CreateBlinkingAnimator(Fade fade)
    {
        const float blinkSeconds = 0.35f, averageOpacity = 0.6f, opacityRange = 0.4f;
        var blinking = new Animation(blinkSeconds,
            (_, progress) => fade.Opacity = averageOpacity + opacityRange * MathF.Cos(progress * MathF.Tau), Loops: true);
        return new Animator { { FramePanel.StateParameter, 1, blinking } }.WhenState(0, () => fade.Opacity = 1);
    }

    /// <summary>Adds the button that locks aim assist on to one enemy. It is hidden in rooms where no enemy is marked.</summary>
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

    /// <summary>The name of a mode, above the button.</summary>
    private static Node BuildMessage(Phrase text, VectorIcon icon, Color color)
    {
        const float insetX = 364, insetY = 122;
        return StatusPanel.BuildState(text.Name, text, icon, color)
            .Pin(PinPoint.BottomRight, insetX * HudButtons.Scale, insetY * HudButtons.Scale);
    }
}
