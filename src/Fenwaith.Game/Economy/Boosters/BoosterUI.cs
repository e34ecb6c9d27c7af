namespace Fenwaith.Game;

/// <summary>A booster that a place can take, on its tile.</summary>
public sealed class BoosterUI : Component
{
    public required Label BoosterText { get; init; }

    /// <summary>By the place it is for, seen and locked ones.</summary>
    public required IReadOnlyDictionary<SlotId, (Node Open, Node Locked)> Signs { get; init; }
    public required Node Lock { get; init; }
    public required Node Mark { get; init; }

    public BoosterId Id { get; private set; }

    public void Show(BoosteruUI booster, SlotId slot, bool isLocked, bool isChosen)
    {
        (Id, BoosterText.Text) = (booster.Id, BoosterTexts.EffectOf(booster));
        (Lock.IsOn, Mark.IsOn) = (isLocked, isChosen);
        foreach (var (kind, signs) in Signs) (signs.Open.IsOn, signs.Locked.IsOn) = (kind == slot && !isLocked, kind == slot && isLocked);
    }
}
