namespace Fenwaith.Game;

/// <summary>A tour of the menu for new players. In each step, a hand points at a button until the player has pressed it.</summary>
public sealed partial class TapPointerController : Component, IRegistered
{
    public const string HandTemplatePath = "DynaUI/TapPointer", RewardTemplatePath = "DynaUI/TapPointerReward";
    public const int RewardCoins = 250;
    public const float RewardDisplaySeconds = 2.5f;

    private readonly TourProgress _progress = new(UserSettings.Instance);
    private PointedButton? _current;
    private Node? _rewardMessage;

    public static TapPointerController? Instance => Registry<TapPointerController>.NewestComponent;

    /// <summary>Points at the first button that the player hasn't pressed yet.</summary>
    public void ShowNextStep()
    {
        if (FindNextStep() is not { } step)
        {
            HidePointer();
            TapHereIndicator.Instance?.PlayAnimation();
            return;
        }
        if (step == _current?.Step) return;
        if (step.IsAlreadyDone) Complete(step, isRewarded: true);
        else PointAt(step);
    }

    /// <summary>Skips back buttons, which only exist while a page is open, unless the hand already points at one.</summary>
    private TapPointer? FindNextStep() =>
        TapPointer.All.FirstOrDefault(step => _progress.IsPending(step) && (!step.IsBackButton || step == _current?.Step));

    /// <summary>Counts a back button as pressed when its page closes, whether by a click, the Escape key or a swipe.</summary>
    public void OnPageClosed(string panelName)
    {
        if (_current is { Step: { IsBackButton: true } step } && step.Panel == panelName) Complete(step, isRewarded: false);
    }

    /// <summary>Counts a step as done and points at the next one of the lesson. Steps that aren't needed any more are paid too.</summary>
    private void Complete(TapPointer step, bool isRewarded)
    {
        HidePointer();
        var earnedCoins = isRewarded ? PayReward() : 0;
        var nextStep = _progress.Complete(step);
        while (nextStep is { IsAlreadyDone: true })
        {
            earnedCoins += PayReward();
            nextStep = _progress.Complete(nextStep);
        }
        if (nextStep != null) PointAt(nextStep);
        if (earnedCoins > 0) ShowReward(earnedCoins);
    }

    private static int PayReward()
    {
        UserManager.Instance.Wallet.AddCoins(RewardCoins);
        BackEndManager.Instance?.Wallet.ReportIncome(gold: 0, RewardCoins, ChangeAccountPrice.TapPointer);
        return RewardCoins;
    }

    private void ShowReward(int coins)
    {
        MenuSounds.PlayPurchase();
        _rewardMessage?.Destroy(); // the previous message may still be fading
        _rewardMessage = Library.Find<Template>(RewardTemplatePath)?.Instantiate(Scenes.Root);
        _rewardMessage?.Get<AmountRow>()?.Show(coins);
        _rewardMessage?.Destroy(RewardDisplaySeconds);
    }

    /// <summary>Points at the button of a step, or at another button that the player has to press first.</summary>
    /// <param name="pressedButton">Name of the other button, if the player has just pressed it.</param>
    private void PointAt(TapPointer step, string pressedButton = "")
    {
        HidePointer();
        if (step.FindNextButton(pressedButton) is not { } buttonNode) return;
        if (Library.Find<Template>(HandTemplatePath) is not { } handTemplate) return;
        _current = new(step, handTemplate.Instantiate(buttonNode), buttonNode.Get<Button>(), OnPressed);
        _current.Button?.Clicked += _current.OnPressed;

        void OnPressed()
        {
            if (buttonNode.Name != step.Button) PointAt(step, buttonNode.Name);
            else if (!step.IsBackButton) Complete(step, isRewarded: true); // back buttons count when their page closes
        }
    }

    private void HidePointer()
    {
        if (_current is not { } current) return;
        current.Button?.Clicked -= current.OnPressed;
        current.Hand.Destroy();
        _current = null;
    }

    private sealed record PointedButton(TapPointer Step, Node Hand, Button? Button, Action OnPressed);
}
