namespace Fenwaith.Content;

/// <summary>Windows of the trial services. They say clearly that nothing is charged.</summary>
internal static class TrialWindows
{
    private const float SecondsOfVideo = 5;

    /// <param name="answered">Called with whether the player accepts.</param>
    public static void Ask(string price, Action<bool> answered)
    {
        var answer = new TrialAnswer { Answered = answered };
        Show("TrialStore", answer, Dialogs.Frame(Signs.Shop, Theme.Action, Words.TrialPurchase,
            Dialogs.Says(Words.TrialPrice.With(price)),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Quiet(Words.NotNow, () => answer.Give(isYes: false), height: Buttons.AnswerHeight).On(Key.Escape),
                Buttons.Main(Words.TakeForFree, () => answer.Give(isYes: true), height: Buttons.AnswerHeight))));
    }

    /// <param name="ended">Called with whether the player has watched to the end.</param>
    public static void Play(Action<bool> ended)
    {
        var bar = new Plate();
        var answer = new TrialAnswer { Answered = ended, Seconds = SecondsOfVideo, Bar = bar };
        Show("TrialVideo", answer, Dialogs.Frame(Signs.Film, Theme.Action, Words.TrialVideo,
            Dialogs.Says(Words.TrialVideoReason),
            Kit.Space(4),
            Parts.Bar(bar, Theme.Action, 12),
            Kit.Space(4),
            Dialogs.Answers(Buttons.Quiet(Words.Skip, () => answer.Give(isYes: false), height: Buttons.AnswerHeight).On(Key.Escape))));
    }

    /// <summary>Shows a window above the game's own windows, as one of another program would be.</summary>
    private static void Show(string name, TrialAnswer answer, Node frame)
    {
        var window = Dialogs.Over(name, answer, frame);
        window.Get<ScreenLayer>()!.Order = Dialogs.Order + 10;
        Scenes.Root.Add(window);
    }
}

/// <summary>Gives exactly one answer: a window that disappears with its scene answers no.</summary>
internal sealed class TrialAnswer : Component
{
    public required Action<bool> Answered { get; init; }

    /// <summary>Seconds after which the answer is yes. 0 waits for the player.</summary>
    public float Seconds { get; init; }
    public Plate? Bar { get; init; }

    private float _passed;
    private bool _isGiven;

    public override void Frame()
    {
        if (Seconds == 0) return;
        _passed += Clock.Delta;
        Bar!.Fill = _passed / Seconds;
        if (_passed >= Seconds) Give(isYes: true);
    }

    public void Give(bool isYes)
    {
        if (_isGiven) return;
        _isGiven = true;
        Outside.Answer(() => Answered(isYes));
        if (!Node.IsGone) Node.Destroy();
    }

    public override void Ended() => Give(isYes: false);
}
