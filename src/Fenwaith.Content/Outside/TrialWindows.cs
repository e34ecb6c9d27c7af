namespace Fenwaith.Content;

/// <summary>
/// The windows of the services that stand in for a real store and for video adverts. They make clear that the player pays nothing.
/// </summary>
internal static class TrialWindows
{
    private const float VideoSeconds = 5;

    /// <param name="answered">Called with true if the player accepts.</param>
    public static void ConfirmPurchase(string price, Action<bool> answered)
    {
        var controller = new TrialAnswer { Answered = answered };
        Show("TrialStore", controller, Dialogs.Frame(IconSet.Shop, Theme.Action, UiText.TrialPurchase,
            Dialogs.MessageText(UiText.TrialPurchaseHint.Format(price)),
            Layout.Space(4),
            Dialogs.AnswerButtons(
                Buttons.Secondary(UiText.NotNow, () => controller.SetAnswer(isYes: false), height: Buttons.AnswerHeight)
                    .WithShortcut(Key.Escape),
                Buttons.Primary(UiText.GetForFree, () => controller.SetAnswer(isYes: true),
                    height: Buttons.AnswerHeight))));
    }

    /// <param name="ended">Called with true if the player has watched the video to the end.</param>
    public static void PlayVideo(Action<bool> ended)
    {
        var progressBar = new RoundedPanel();
        var controller = new TrialAnswer { Answered = ended, AutoAcceptSeconds = VideoSeconds, ProgressBar = progressBar };
        Show("TrialVideo", controller, Dialogs.Frame(IconSet.Film, Theme.Action, UiText.TrialVideo,
            Dialogs.MessageText(UiText.TrialVideoHint),
            Layout.Space(4),
            UiElements.ProgressBar(progressBar, Theme.Action, 12),
            Layout.Space(4),
            Dialogs.AnswerButtons(
                Buttons.Secondary(UiText.SkipVideo, () => controller.SetAnswer(isYes: false), height: Buttons.AnswerHeight)
                    .WithShortcut(Key.Escape))));
    }

    /// <summary>Shows a window in front of the game's own windows, like a window of another program.</summary>
    private static void Show(string name, TrialAnswer controller, Node frame)
    {
        var window = Dialogs.ModalWindow(name, controller, frame);
        window.Get<ScreenLayer>()!.Order = Dialogs.Order + 10;
        Scenes.Root.Add(window);
    }
}

/// <summary>
/// Makes sure that <see cref="Answered"/> is called exactly once. If the scene ends before the player has answered, the answer is no.
/// </summary>
internal sealed class TrialAnswer : Component
{
    public required Action<bool> Answered { get; init; }

    /// <summary>Seconds after which the window accepts by itself. If this is 0, it waits for the player.</summary>
    public float AutoAcceptSeconds { get; init; }
    public RoundedPanel? ProgressBar { get; init; }

    private float _elapsedSeconds;
    private bool _hasAnswered;

    public override void OnFrame()
    {
        if (AutoAcceptSeconds == 0) return;
        _elapsedSeconds += Clock.Delta;
        ProgressBar!.Fill = _elapsedSeconds / AutoAcceptSeconds;
        if (_elapsedSeconds >= AutoAcceptSeconds) SetAnswer(isYes: true);
    }

    public void SetAnswer(bool isYes)
    {
        if (_hasAnswered) return;
        _hasAnswered = true;
        ExternalServices.CallNextFrame(() => Answered(isYes));
        if (!Node.IsGone) Node.Destroy();
    }

    public override void OnDestroyed() => SetAnswer(isYes: false);
}
