namespace Fenwaith.Content;

/// <summary>
/// The button that switches between the modes of aim assist. The name of the new mode appears above the button for a moment.
/// </summary>
public static class AimHelpSwitch
{
    private const float BlinkSeconds = 0.35f;

    public static Node Build()
    {
        (Phrase Words, VectorIcon Sign, Color Color)[] kinds =
        [
            (Words.AimHelpIsOff,     IconSet.NoAimHelp, Theme.Faint),
            (Words.AimHelpForHeight, IconSet.AimHelp,   Theme.Text),
            (Words.AutoAimIsOn,    IconSet.AimHelp,   Theme.Action),
            (Words.AimHelpIsOn,      IconSet.AimHelp,   Theme.Action),
        ];
        Node[] signs = [.. kinds.Select(static kind => CreateIcon(kind.Words.Name, kind.Sign, kind.Color))];
        Node[] messages = [.. kinds.Select(static kind => BuildMessage(kind.Words, kind.Sign, kind.Color))];
        var light = new Fade();
        var blinking = new Animator
        {
            { "State", 1, new(BlinkSeconds, (_, at) => light.Opacity = 0.6f + 0.4f * MathF.Cos(at * MathF.Tau), Loops: true) },
            { "State", 0, new(0, (_, _) => light.Opacity = 1) },
        };
        var cover = new Node("Cover") { new Button() }.Fill();
        var switcher = new AutoAimSwitcher
        {
            Icons = signs,
            Messages = messages,
            BlinkingAnimations = blinking,
            BlockCollider = cover,
        };
        var button = HudButtons.AimHelp()
            .And(new Node("Icons") { light, blinking }.Fill().And(signs), cover);
        button.Get<Button>()!.Pressed = switcher.OnClick;
        return new Node("AimSwitch") { switcher, button }.Fill().And(messages);
    }

    private static Node CreateIcon(string name, VectorIcon sign, Color color) =>
        new Node(name) { new Icon { Shape = sign, Color = color } }.Fill(10);

    private static Node BuildMessage(Phrase words, VectorIcon sign, Color color) =>
        BattleScreen.BuildState(words.Name, words, sign, color).Pin(1, 0, 364 * HudButtons.Scale, 122 * HudButtons.Scale);
}
