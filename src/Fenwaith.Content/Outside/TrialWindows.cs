namespace Fenwaith.Content;

/// <summary>
/// The windows of the services that stand in for a real store and for video adverts. They make clear that the player pays nothing.
/// </summary>
internal static class TrialWindows
{
    private const float SecondsOfVideo = 5;

    /// <param name="answered">Called with true if the player accepts.</param>
    public static void ConfirmPurchase(string price, Action<bool> answered)
    {
        var answer = new TrialAnswer { Answered = answered };
        Show("TrialStore", answer, Dialogs.Frame(IconSet.Shop, Theme.Action, Words.TrialPurchase,
            Dialogs.MessageText(Words.TrialPrice.With(price)),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Secondary(Words.NotNow, () => answer.SetAnswer(isYes: false), height: Buttons.AnswerHeight)
                    .OnKey(Key.Escape),
                Buttons.Main(Words.TakeForFree, () => answer.SetAnswer(isYes: true), height: Buttons.AnswerHeight))));
    }

    /// <param name="ended">Called with true if the player has watched the video to the end.</param>
    public static void PlayVideo(Action<bool> ended)
    {
        var bar = new RoundBox();
        var answer = new TrialAnswer { Answered = ended, AutoAcceptSeconds = SecondsOfVideo, Bar = bar };
        Show("TrialVideo", answer, Dialogs.Frame(IconSet.Film, Theme.Action, Words.TrialVideo,
            Dialogs.MessageText(Words.TrialVideoReason),
            Kit.Space(4),
            Parts.Bar(bar, Theme.Action, 12),
            Kit.Space(4),
            Dialogs.Answers(
                Buttons.Secondary(Words.Skip, () => answer.SetAnswer(isYes: false), height: Buttons.AnswerHeight)
                    .OnKey(Key.Escape))));
    }

    /// <summary>Shows a window in front of the game's own windows, like a window of another program.</summary>
    private static void Show(string name, TrialAnswer answer, Node frame)
    {
        var window = Dialogs.Modal(name, answer, frame);
        window.Get<ScreenLayer>()!.Order = Dialogs.Order + 10;
        Scenes.Root.Add(window);
    }
}

/// <summary>Makes sure that <see cref="Answered"/> is called exactly once. If the window closes with its scene, the answer is no.</summary>
internal sealed class TrialAnswer : Component
{
    public required Action<bool> Answered { get; init; }

    /// <summary>Seconds after which the answer is yes. If this is 0, only the player can answer.</summary>
    public float AutoAcceptSeconds { get; init; }
    public RoundBox? Bar { get; init; }

    private float _secondsPassed;
    private bool _hasAnswered;

    public override void Frame()
    {
        if (AutoAcceptSeconds == 0) return;
        _secondsPassed += Clock.Delta;
        Bar!.Fill = _secondsPassed / AutoAcceptSeconds;
        if (_secondsPassed >= AutoAcceptSeconds) SetAnswer(isYes: true);
    }

    public void SetAnswer(bool isYes)
    {
        if (_hasAnswered) return;
        _hasAnswered = true;
        ExternalServices.CallNextFrame(() => Answered(isYes));
        if (!Node.IsGone) Node.Destroy();
    }

    public override void Ended() => SetAnswer(isYes: false);
}
