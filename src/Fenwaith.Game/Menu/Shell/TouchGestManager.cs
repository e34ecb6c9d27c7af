namespace Fenwaith.Game;

/// <summary>What strokes of a finger and ways back can lead to.</summary>
public enum TouchGestTarget
{
    start, none, selectTank, news, vehicleInfo, options, buyCoins, upgrades, booster, purchasedCoin, selectNational, selectorTank,
    showRoom, eraSelector, login, teamPlay, chat, language, system, shopping, uiRightMenu,
}

/// <summary>Remembers what strokes are for at the moment. The pages read their strokes themselves.</summary>
public sealed class TouchGestManager : Component
{
    private TouchGestTarget _target;

    public void SetTouchGestTarget(TouchGestTarget target)
    {
        FWDebug.Log($"gest touch target>{target}");
        _target = target;
    }

    public TouchGestTarget GetTouchGestTarget() => _target;
}
