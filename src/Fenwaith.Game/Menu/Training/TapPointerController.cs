namespace Fenwaith.Game;

/// <summary>
/// A tour of the menu for new players: a hand points at one button after another until the player has pressed each of them once. They earn
/// coins by pressing them, except for buttons that lead to another one or back.
/// </summary>
public sealed class TapPointerController : Component, IRegistered
{
    public const string HandTemplatePath = "DynaUI/TapPointer", RewardTemplatePath = "DynaUI/TapPointerReward";
    public const int Price = 250;
    public const float RewardDisplaySeconds = 2.5f;

    private const int NoButtonIndex = -1;

    private int _currentIndex = NoButtonIndex;

    /// <summary>Coins that the player has earned in the tour but not been told about yet.</summary>
    private int _earnedCoins;
    private Node? _hand, _rewardMessage;
    private Button? _currentButton;
    private Action? _onPressed;

    public static TapPointerController? Instance => Registry<TapPointerController>.NewestComponent;

    /// <summary>
    /// Points at the first button that the player hasn't pressed yet. Back buttons are skipped, because they only exist while a page is
    /// open.
    /// </summary>
    public void ShowTapPointer()
    {
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if ((UserSettings.Instance.HelpHand & 1 << i) == 0) continue;
            if (i == _currentIndex) return;
            if (TapPointer.All[i].Button == TapPointer.BackButton) continue;
            PointAtButton(i);
            return;
        }
        HidePointer();
        TapHereIndicator.Instance?.PlayAnimation();
    }

    /// <summary>Counts a back button as pressed when its page closes, whether by a click, the Escape key or a swipe.</summary>
    public void CheckBackPointer(string panelName)
    {
        if (_currentIndex == NoButtonIndex) return;
        var tapPointer = TapPointer.All[_currentIndex];
        if (tapPointer.Button == TapPointer.BackButton && tapPointer.Panel == panelName) AdvanceTour();
    }

    /// <summary>Points at a button, or at another button that the player has to press first.</summary>
    /// <param name="pressedButton">Name of the other button, if the player has just pressed it.</param>
    private void PointAtButton(int pointerIndex, string pressedButton = "")
    {
        HidePointer();
        var tapPointer = TapPointer.All[pointerIndex];
        var (_, panelName, buttonName, firstButton) = tapPointer;
        if (tapPointer.IsAlreadyDone)
        {
            _currentIndex = pointerIndex;
            PayReward();
            return;
        }
        if (tapPointer.IsInMenuList && MenuPanelController.Instance is { ShowNow: false })
            (panelName, buttonName) = ("TopPanel", TapPointer.MenuButton);
        else if (firstButton != "" && firstButton != pressedButton && UpgradeuUI.Instance is not { IsShowingRunningUpgrade: true })
            buttonName = firstButton;
        if (Scenes.Find(panelName)?.Find(buttonName) is not { } buttonNode) return;
        if (Library.Find<Template>(HandTemplatePath) is not { } handTemplate) return;
        _currentIndex = pointerIndex;
        _hand = handTemplate.Instantiate(buttonNode);
        _onPressed = () =>
        {
            if (buttonName != tapPointer.Button) PointAtButton(pointerIndex, buttonName);
            else if (buttonName != TapPointer.BackButton) PayReward(); // back buttons count when their page closes
        };
        _currentButton = buttonNode.Get<Button>();
        _currentButton?.Clicked += _onPressed;
    }

    private void HidePointer()
    {
        _currentButton?.Clicked -= _onPressed;
        _hand?.Destroy();
        _currentIndex = NoButtonIndex;
        _hand = null;
        _currentButton = null;
        _onPressed = null;
    }

    private void PayReward()
    {
        UserManager.Instance.AddCoins(Price);
        BackEndManager.Instance?.AddGoldsAndCoins(0, Price, ChangeAccountPrice.TapPointer);
        _earnedCoins += Price;
        AdvanceTour(); // may skip further buttons, whose coins are then shown in the same message
        if (_earnedCoins > 0) ShowReward();
    }

    private void ShowReward()
    {
        MenuManager.Instance?.PlayAudioCashRegen();
        _rewardMessage?.Destroy(); // the previous message may still be fading
        _rewardMessage = Library.Find<Template>(RewardTemplatePath)?.Instantiate(Scenes.Root);
        _rewardMessage?.Get<AmountRow>()?.Show(_earnedCoins);
        _rewardMessage?.Destroy(RewardDisplaySeconds);
        _earnedCoins = 0;
    }

    private void AdvanceTour()
    {
        var (pressedIndex, nextIndex) = (_currentIndex, _currentIndex + 1);
        UserSettings.Instance.HelpHand &= ~(1 << pressedIndex);
        BackEndManager.Instance?.SaveTapPointer();
        if (nextIndex < TapPointer.All.Length && TapPointer.All[nextIndex].LessonNumber == TapPointer.All[pressedIndex].LessonNumber)
            PointAtButton(nextIndex);
        else HidePointer();
    }
}
