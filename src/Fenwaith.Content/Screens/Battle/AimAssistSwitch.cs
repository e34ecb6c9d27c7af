namespace Fenwaith.Content;

/// <summary>
/// The button that switches between the modes of aim assist. The name of the new mode appears above the button for a moment.
/// </summary>
public static class AimAssistSwitch
{
    private const float BlinkSeconds = 0.35f;

    public static AutoAimSwitcher Create()
    {
        (Phrase Text, VectorIcon Icon, Color Color)[] modes =
        [
            (UiText.AimAssistIsOff,         IconSet.AimAssistOff, Theme.FaintText),
            (UiText.AimAssistForHeightOnly, IconSet.AimAssist,    Theme.TextColor),
            (UiText.AutoAimIsOn,            IconSet.AimAssist,    Theme.PrimaryColor),
            (UiText.AimAssistIsOn,          IconSet.AimAssist,    Theme.PrimaryColor),
        ];
        Node[] icons = [.. modes.Select(static mode => BuildIcon(mode.Text.Name, mode.Icon, mode.Color))];
        Node[] messages = [.. modes.Select(static mode => BuildMessage(mode.Text, mode.Icon, mode.Color))];
        var fade = new Fade();
        var blinkAnimator = new Animator
        {
            { "State", 1, new(BlinkSeconds, (_, progress) => fade.Opacity = 0.6f + 0.4f * MathF.Cos(progress * MathF.Tau), Loops: true) },
            { "State", 0, new(0, (_, _) => fade.Opacity = 1) },
        };
        var clickBlocker = new Node("Cover") { new Button() }.Fill();
        var switcher = new AutoAimSwitcher
        {
            Icons = icons,
            Messages = messages,
            BlinkingAnimations = blinkAnimator,
            BlockCollider = clickBlocker,
        };
        var button = HudButtons.BuildAimAssistButton()
            .WithChildren(new Node("Icons") { fade, blinkAnimator }.Fill().WithChildren(icons), clickBlocker);
        button.Get<Button>()!.Pressed = switcher.OnClick;
        return switcher.PlaceOn(new Node("AimSwitch") { button }.Fill().WithChildren(messages));
    }

    private static Node BuildIcon(string name, VectorIcon icon, Color color) =>
        new Node(name) { new Icon { Shape = icon, Color = color } }.Fill(10);

    private static Node BuildMessage(Phrase text, VectorIcon icon, Color color) =>
        StatusPanel.BuildState(text.Name, text, icon, color).Pin(1, 0, 364 * HudButtons.Scale, 122 * HudButtons.Scale);
}
