namespace Fenwaith.Content;

/// <summary>The switch of aim help, and above it for a moment what it has switched to.</summary>
public static class AimSwitch
{
    private const float BlinkSeconds = 0.35f;

    public static Node Build()
    {
        (Phrase Words, Sketch Sign, Color Color)[] kinds =
        [
            (Words.AimHelpIsOff, Signs.NoAimHelp, Theme.Faint), (Words.AimHelpForHeight, Signs.AimHelp, Theme.Text),
            (Words.GunAimsItself, Signs.AimHelp, Theme.Action), (Words.AimHelpIsOn, Signs.AimHelp, Theme.Action),
        ];
        Node[] signs = [.. kinds.Select(static kind => new Node(kind.Words.Name) { new Sign { Sketch = kind.Sign, Color = kind.Color } }.Fill(10))];
        Node[] messages = [.. kinds.Select(static kind =>
            BattleScreen.State(kind.Words.Name, kind.Words, kind.Sign, kind.Color).Pin(1, 0, 364 * HudButtons.Size, 122 * HudButtons.Size))];
        var (light, cover) = (new Fade(), new Node("Cover") { new Button() }.Fill());
        var blinking = new Motions
        {
            { "State", 1, new Motion(BlinkSeconds, (_, at) => light.Strength = 0.6f + 0.4f * MathF.Cos(at * MathF.Tau), Loops: true) },
            { "State", 0, new Motion(0, (_, _) => light.Strength = 1) },
        };
        var switcher = new AutoAimSwitcher { Icons = signs, Messages = messages, BlinkingAnimations = blinking, BlockCollider = cover };
        var button = HudButtons.AimHelp().And(new Node("Icons") { light, blinking }.Fill().And(signs), cover);
        button.Get<Button>()!.Pressed = switcher.OnClick;
        return new Node("AimSwitch") { switcher, button }.Fill().And(messages);
    }
}
