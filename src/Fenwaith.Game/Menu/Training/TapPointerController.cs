namespace Fenwaith.Game;

/// <summary>
/// A tour of the menu for new players: a hand points at one button after another until the player has pressed each of them once. They earn
/// coins by pressing them, except for buttons that lead to another one or back.
/// </summary>
public sealed class TapPointerController : Component, IRegistered
{
    public const string HandPath = "DynaUI/TapPointer", RewardPath = "DynaUI/TapPointerReward";
    public const int Price = 250;
    public const float RewardSeconds = 2.5f;

    private const int NoIndex = -1;

    private int _shownIndex = NoIndex;

    /// <summary>Coins that the player has earned in the tour but not been told about yet.</summary>
    private int _earnedCoins;
    private Node? _hand, _reward;
    private Button? _button;
    private Action? _onPressed;

    public static TapPointerController? Instance => Registry<TapPointerController>.Newest;

    /// <summary>
    /// Points at the first button that the player hasn't pressed yet. Back buttons are skipped, because they only exist while a page is
    /// open.
    /// </summary>
    public void ShowTapPointer()
    {
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if ((UserSettings.Instance.HelpHand & 1 << i) == 0) continue;
            if (i == _shownIndex) return;
            if (TapPointer.All[i].Button == TapPointer.BackButton) continue;
            PointAt(i);
            return;
        }
        HidePointer();
        TapHereIndicator.Instance?.PlayAnimation();
    }

    /// <summary>Counts a back button as pressed when its page closes, whether by a click, the Escape key or a swipe.</summary>
    public void CheckBackPointer(string panel)
    {
        if (_shownIndex == NoIndex) return;
        var pointer = TapPointer.All[_shownIndex];
        if (pointer.Button == TapPointer.BackButton && pointer.Panel == panel) AdvanceTour();
    }

    /// <summary>Points at a button, or at another button that the player has to press first.</summary>
    /// <param name="pressed">Name of the other button, if the player has just pressed it.</param>
    private void PointAt(int pointer, string pressed = "")
    {
        HidePointer();
        var next = TapPointer.All[pointer];
        var (_, panel, name, first) = next;
        if (next.IsDoneAlready)
        {
            _shownIndex = pointer;
            PayReward();
            return;
        }
        if (next.IsInList && MenuPanelController.Instance is { ShowNow: false })
            (panel, name) = ("TopPanel", TapPointer.MenuButton);
        else if (first != "" && first != pressed && UpgradeuUI.Instance is not { IsShowingRunningUpgrade: true })
            name = first;
        if (Scenes.Find(panel)?.Find(name) is not { } target) return;
        if (Library.Find<Template>(HandPath) is not { } hand) return;
        _shownIndex = pointer;
        _hand = hand.Instantiate(target);
        _onPressed = () =>
        {
            if (name != next.Button) PointAt(pointer, name);
            else if (name != TapPointer.BackButton) PayReward(); // back buttons count when their page closes
        };
        _button = target.Get<Button>();
        _button?.Clicked += _onPressed;
    }

    private void HidePointer()
    {
        _button?.Clicked -= _onPressed;
        _hand?.Destroy();
        _shownIndex = NoIndex;
        _hand = null;
        _button = null;
        _onPressed = null;
    }

    private void PayReward()
    {
        UserManager.Instance.AddCoins(Price);
        BackEndManager.Instance?.AddGoldsAndCoins(0, Price, ChangeAccountPrice.TapPointer);
        _earnedCoins += Price;
        AdvanceTour(); // if the next button counts as pressed already, both are rewarded together
        if (_earnedCoins > 0) ShowReward();
    }

    private void ShowReward()
    {
        MenuManager.Instance?.PlayAudioCashRegen();
        _reward?.Destroy(); // the previous message may still be fading
        _reward = Library.Find<Template>(RewardPath)?.Instantiate(Scenes.Root);
        _reward?.Get<AmountLine>()?.Show(_earnedCoins);
        _reward?.Destroy(RewardSeconds);
        _earnedCoins = 0;
    }

    private void AdvanceTour()
    {
        var (pressed, next) = (_shownIndex, _shownIndex + 1);
        UserSettings.Instance.HelpHand &= ~(1 << pressed);
        BackEndManager.Instance?.SaveTapPointer();
        if (next < TapPointer.All.Length && TapPointer.All[next].Lesson == TapPointer.All[pressed].Lesson)
            PointAt(next);
        else HidePointer();
    }
}
