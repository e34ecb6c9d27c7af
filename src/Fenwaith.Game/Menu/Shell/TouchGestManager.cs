namespace Fenwaith.Game;

/// <summary>The parts of the main menu that can be swiped.</summary>
public enum TouchGestTarget
{
    start, none, selectTank, news, vehicleInfo, options, buyCoins, upgrades, booster, purchasedCoin, selectNational, selectorTank,
    showRoom, eraSelector, login, teamPlay, chat, language, system, shopping, uiRightMenu,
}

/// <summary>Stores which part of the menu the player can currently swipe. The pages detect swipes themselves.</summary>
public sealed class TouchGestManager : Component
{
    private TouchGestTarget _target;

    public void SetTouchGestTarget(TouchGestTarget target)
    {
        Log.Info($"gest touch target>{target}");
        _target = target;
    }

    public TouchGestTarget GetTouchGestTarget() => _target;
}
