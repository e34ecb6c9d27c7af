namespace Fenwaith.Content;

/// <summary>
/// The button that switches between the modes of aim assist. The name of the new mode appears above the button for a moment.
/// </summary>
public static class AimAssistSwitch
{
    private const float BlinkSeconds = 0.35f;

    public static AutoAimSwitcher Create()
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
            BlockCollider = new Node("Cover") { new Button() }.Fill(),
            BlinkingAnimations = new()
            {
                { "State", 1, new(BlinkSeconds, (_, progress) => fade.Opacity = 0.6f + 0.4f * MathF.Cos(progress * MathF.Tau), Loops: true) },
                { "State", 0, new(0, (_, _) => fade.Opacity = 1) },
            },
        };
        AutoAimSwitcher.ModeView[] views = [.. switcher.CameraModes, switcher.GunMode];
        var icons = new Node("Icons") { fade, switcher.BlinkingAnimations }.Fill().WithChildren([.. views.Select(static view => view.Icon)]);
        var button = HudButtons.BuildAimAssistButton().WithChildren(icons, switcher.BlockCollider);
        button.Get<Button>()!.Pressed = switcher.OnClick;
        return switcher.PlaceOn(
            new Node("AimSwitch") { button }.Fill().WithChildren([.. views.Select(static view => view.Message)]));
    }

    private static AutoAimSwitcher.ModeView CreateView(Phrase text, VectorIcon icon, Color color)
    {
        var iconNode = new Node(text.Name, isOn: false) { new Icon { Shape = icon, Color = color } }.Fill(10);
        return new(iconNode, BuildMessage(text, icon, color));
    }

    private static Node BuildMessage(Phrase text, VectorIcon icon, Color color) =>
        StatusPanel.BuildState(text.Name, text, icon, color).Pin(1, 0, 364 * HudButtons.Scale, 122 * HudButtons.Scale);
}
