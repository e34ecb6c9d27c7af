namespace Fenwaith.Content;

/// <summary>The buttons for aim assist: one that switches between its modes, and one that locks it on to an enemy.</summary>
public static class AimAssistButtons
{
    /// <param name="notice">Shows the message of the new mode.</param>
    public static AimAssistButton Create(PlayerCommands commands, BriefNotice notice)
    {
        var fade = new Fade();
        var modeSwitch = new AimAssistButton
        {
            // A gun that aims itself is either off or on. For other vehicles, aim assist turns the camera.
            OffView = CreateView(UiText.AimAssistIsOff, IconSet.AimAssistOff, Theme.FaintText),
            GunView = CreateView(UiText.AimAssistIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            VerticalCameraView = CreateView(UiText.AimAssistForHeightOnly, IconSet.AimAssist, Theme.TextColor),
            CameraView = CreateView(UiText.AutoAimIsOn, IconSet.AimAssist, Theme.PrimaryColor),
            Notice = notice,
            Introduction = new()
            {
                // an invisible button over the real one, which takes its clicks at the start of a battle
                ClickBlocker = new Node("Cover") { new Button() }.Fill(),
                BlinkingAnimator = CreateBlinkingAnimator(fade),
            },
        };

        // every mode has an icon on the button, and a message above it
        var introduction = modeSwitch.Introduction;
        ModeView[] views = [modeSwitch.OffView, modeSwitch.VerticalCameraView, modeSwitch.CameraView, modeSwitch.GunView];
        var icons = new Node("Icons") { fade, introduction.BlinkingAnimator }.Fill()
            .WithChildren([.. views.Select(static view => view.Icon)]);
        var modeButton = HudButtons.BuildAimAssistButton().WithChildren(icons, introduction.ClickBlocker)
            .WhenPressed(modeSwitch.OnClick);
        var buttons = new Node("AimSwitch") { modeButton }.Fill()
            .WithChildren([.. views.Select(static view => view.Message)]);
        AddLockButton(buttons, commands);
        return modeSwitch.PlaceOn(buttons);
    }

    /// <summary>Makes the icon blink while the animation parameter "State" is 1.</summary>
    private static Animator CreateBlinkingAnimator(Fade fade)
    {
        const float blinkSeconds = 0.35f, averageOpacity = 0.6f, opacityRange = 0.4f;
        var blinking = new Animation(blinkSeconds,
            (_, progress) => fade.Opacity = averageOpacity + opacityRange * MathF.Cos(progress * MathF.Tau), Loops: true);
        return new Animator { { FramePanel.StateParameter, 1, blinking } }.WhenState(0, () => fade.Opacity = 1);
    }

    /// <summary>Adds the button that locks aim assist on to an enemy, if enemies are marked.</summary>
    private static void AddLockButton(Node parent, PlayerCommands commands)
    {
        var rules = new VisibilityRules();
        var lockButton = HudButtons.BuildAimLockButton().WhenPressed(commands.ToggleAimLock);
        var lockedRing = new Node("Locked") { new Arc { Width = 5, Color = Theme.PrimaryColor } }.Fill();
        lockButton.GetRing().Node.Add(rules.ShowIf(static () => AssistedAimingController.Instance is { IsEnemyLocked: true }, lockedRing));
        parent.With(rules).WithChildren(rules.ShowIf(AreEnemiesMarked, lockButton));

        // In rooms for veterans, only aim assist marks enemies.
        static bool AreEnemiesMarked() =>
            UserSettings.Instance.Options.AimAssist != AimAssistMode.Off || !GameNetwork.IsVeteranRoom();
    }

    private static ModeView CreateView(Phrase text, VectorIcon icon, Color color)
    {
        var iconNode = new Node(text.Name, isOn: false) { new Icon { Shape = icon, Color = color } }.Fill(10);
        return new(iconNode, BuildMessage(text, icon, color));
    }

    private static Node BuildMessage(Phrase text, VectorIcon icon, Color color)
    {
        const float insetX = 364, insetY = 122; // above the button
        return StatusPanel.BuildState(text.Name, text, icon, color)
            .Pin(PinPoint.BottomRight, insetX * HudButtons.Scale, insetY * HudButtons.Scale);
    }
}
