namespace Fenwaith.Game;

/// <summary>A tour of the menu for new players. In each step, a hand points at a button until the player has pressed it.</summary>
public sealed partial class TapPointerController : Component, IRegistered
{
    public const string HandTemplatePath = "DynaUI/TapPointer", RewardTemplatePath = "DynaUI/TapPointerReward";
    public const int RewardCoins = 250;
    public const float RewardDisplaySeconds = 2.5f;

    private readonly UserSettings _profile = UserSettings.Instance;
    private TapPointer? _currentStep; // the step for which the hand is shown
    private Node? _rewardMessage;

    public static TapPointerController? Instance => Registry<TapPointerController>.NewestComponent;

    private TourProgress Progress => field ??= new(_profile);
    private TourHand? Hand => field ??= Library.Find<Template>(HandTemplatePath) is { } template ? new(template) : null;

    /// <summary>Points at the first button that the player hasn't pressed yet.</summary>
    public void ShowNextStep()
    {
        var nextStep = FindNextStep();
        if (nextStep == null)
        {
            HideHand();
            TapHereIndicator.Instance?.PlayAnimation();
            return;
        }
        if (nextStep == _currentStep) return;
        if (IsUnnecessary(nextStep)) Complete(nextStep, isRewarded: true);
        else PointAt(nextStep);
    }

    /// <summary>Skips back buttons, which only exist while a page is open, unless the hand already points at one.</summary>
    private TapPointer? FindNextStep() =>
        TapPointer.All.FirstOrDefault(step => Progress.IsPending(step) && (!step.IsBackButton || step == _currentStep));

    /// <summary>Whether the tour skips a step because the player doesn't need it any more. They still get the coins for it.</summary>
    private bool IsUnnecessary(TapPointer step) => step.Button switch
    {
        TapPointer.TrainingButton => _profile.IsTutorialFinished,
        TapPointer.MenuButton => MenuPanelController.Instance is { IsOpen: true },
        _ => false,
    };

    /// <summary>Completes the step for a page's back button when the page closes, whether by a click, the Escape key or a swipe.</summary>
    public void OnPageClosed(string panelName)
    {
        if (_currentStep is { IsBackButton: true } step && step.Panel == panelName) Complete(step, isRewarded: false);
    }

    /// <summary>Completes a step, skips unnecessary ones, and points at the next one of the lesson.</summary>
    private void Complete(TapPointer step, bool isRewarded)
    {
        HideHand();
        var earnedCoins = isRewarded ? PayReward() : 0;
        var nextStep = SaveAndGetNextStep(step);
        while (nextStep != null && IsUnnecessary(nextStep))
        {
            earnedCoins += PayReward();
            nextStep = SaveAndGetNextStep(nextStep);
        }
        if (nextStep != null) PointAt(nextStep);
        if (earnedCoins > 0) ShowReward(earnedCoins);
    }

    /// <returns>The next step of the same lesson, if any.</returns>
    private TapPointer? SaveAndGetNextStep(TapPointer step)
    {
        var nextStep = Progress.Complete(step);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        return nextStep;
    }

    private static int PayReward()
    {
        UserManager.Instance.Wallet.AddCoins(RewardCoins);
        BackEndManager.Instance?.WalletReports.ReportIncome(gold: 0, RewardCoins, ChangeAccountPrice.TapPointer);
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
    /// <param name="pressedButton">Name of the other button if the player has just pressed it, or an empty string.</param>
    private void PointAt(TapPointer step, string pressedButton = "")
    {
        HideHand();
        if (FindNextButton(step, pressedButton) is not { } buttonNode || Hand is not { } hand) return;
        _currentStep = step;
        hand.PointAt(buttonNode, onPressed: () =>
        {
            if (buttonNode.Name != step.Button) PointAt(step, buttonNode.Name);
            else if (!step.IsBackButton) Complete(step, isRewarded: true); // back buttons count when their page closes
        });
    }

    private static Node? FindNextButton(TapPointer step, string pressedButton)
    {
        var isMenuClosed = step.Panel == TapPointer.MenuPanel && MenuPanelController.Instance is { IsOpen: false };
        if (isMenuClosed) return Scenes.Find(TapPointer.TopPanel)?.Find(TapPointer.MenuButton);
        // On the upgrade page, the preceding button buys an upgrade. That isn't possible while another one is running.
        var isUpgradeRunning = UpgradeuUI.Instance is { IsShowingRunningUpgrade: true };
        var isPrecedingButtonDue = step.PrecedingButton != "" && step.PrecedingButton != pressedButton && !isUpgradeRunning;
        return Scenes.Find(step.Panel)?.Find(isPrecedingButtonDue ? step.PrecedingButton : step.Button);
    }

    private void HideHand()
    {
        Hand?.Hide();
        _currentStep = null;
    }
}
