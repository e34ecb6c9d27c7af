namespace Fenwaith.Game;

/// <summary>A tour of the menu for new players. In each step, a hand points at a button until it is pressed.</summary>
public class MenuTour : Component, IRegistered
{
    public const string HandTemplatePath = "DynaUI/TapPointer";

    private readonly UserSettings _profile = UserSettings.Instance;
    private TourStep? _currentStep; // the step for which the hand is shown

    private TourReward Reward => field ??= new(UserManager.Instance.Wallet);
    private TourProgress Progress => field ??= new(_profile);
    private TourHand? Hand => field ??= Library.Find<Template>(HandTemplatePath) is { } template ? new(template) : null;

    /// <summary>Continues the tour with the first step that the player hasn't completed yet.</summary>
    public void ShowNextStep()
    {
        var nextStep = FindNextStep();
        if (nextStep == null)
        {
            StopPointing();
            TapHereIndicator.Instance?.PlayAnimation();
            return;
        }
        if (nextStep == _currentStep) return;
        if (IsUnnecessary(nextStep)) Complete(nextStep, isRewarded: true);
        else PointAt(nextStep);
    }

    /// <summary>Finds the first pending step. Skips back buttons, unless the hand already points at one.</summary>
    /// <remarks>They only exist while a page is open.</remarks>
    private TourStep? FindNextStep() =>
        TourStep.All.FirstOrDefault(step => Progress.IsPending(step) && (!step.IsBackButton || step == _currentStep));

    /// <summary>Whether the player no longer needs a step. The tour then skips it, but still pays its coins.</summary>
    private bool IsUnnecessary(TourStep step) => step.Button switch
    {
        TourStep.TrainingButton => _profile.IsTutorialFinished,
        TourStep.MenuButton => MenuPanelController.Instance is { IsOpen: true },
        _ => false,
    };

    /// <summary>Completes the step for a page's back button, even if a key or a swipe has closed the page.</summary>
    public void OnPageClosed(string panelName)
    {
        if (_currentStep is { IsBackButton: true } step && step.Panel == panelName) Complete(step, isRewarded: false);
    }

    /// <summary>Completes a step and any unnecessary ones after it, and points at the next one of the lesson.</summary>
    private void Complete(TourStep step, bool isRewarded)
    {
        StopPointing();
        if (isRewarded) Reward.Pay();
        var rewardCount = isRewarded ? 1 : 0;
        var nextStep = RecordCompletion(step);
        while (nextStep != null && IsUnnecessary(nextStep))
        {
            Reward.Pay();
            rewardCount++;
            nextStep = RecordCompletion(nextStep);
        }
        if (nextStep != null) PointAt(nextStep);
        if (rewardCount > 0) Reward.Show(rewardCount);
    }

    /// <returns>The next step of the same lesson, if any.</returns>
    private TourStep? RecordCompletion(TourStep step)
    {
        var nextStep = Progress.Complete(step);
        BackEndManager.Instance?.Settings.UploadHelpPointers();
        return nextStep;
    }

    /// <summary>Points at the button of a step, or first at another button that leads to it.</summary>
    /// <param name="pressedButton">Name of the other button if the player has just pressed it, or an empty string.</param>
    private void PointAt(TourStep step, string pressedButton = "")
    {
        StopPointing();
        if (FindNextButton(step, pressedButton) is not { } button || Hand is not { } hand) return;
        _currentStep = step;
        hand.PointAt(button, onPressed: () =>
        {
            var isLastButton = button.Name == step.Button;
            if (!isLastButton) PointAt(step, pressedButton: button.Name);
            else if (!step.IsBackButton) Complete(step, isRewarded: true); // back buttons count when their page closes
        });
    }

    private static Node? FindNextButton(TourStep step, string pressedButton)
    {
        var isMenuClosed = step.Panel == TourStep.MenuPanel && MenuPanelController.Instance is { IsOpen: false };
        if (isMenuClosed) return Scenes.Find(TourStep.TopPanel)?.Find(TourStep.MenuButton);
        // On the upgrade page, the preceding button buys an upgrade. That isn't possible while another one is running.
        var isUpgradeRunning = UpgradeuUI.Instance is { IsShowingRunningUpgrade: true };
        var hasPrecedingButton = step.PrecedingButton != "";
        var isPrecedingButtonDue = hasPrecedingButton && step.PrecedingButton != pressedButton && !isUpgradeRunning;
        return Scenes.Find(step.Panel)?.Find(isPrecedingButtonDue ? step.PrecedingButton : step.Button);
    }

    private void StopPointing()
    {
        Hand?.Hide();
        _currentStep = null;
    }
}
