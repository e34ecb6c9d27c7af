namespace Fenwaith.Game;

/// <summary>Base class of the pages on which players can turn, fire, photograph and buy a vehicle or cannon.</summary>
public abstract partial class ShowroomPage : HangarPage
{
    private const double FireworksDelaySeconds = 2;

    public required UserSettings Profile { get; init; }
    public GarageNavigation Navigation { get; init; } = new();
    public required HangarDisplay Hangar { get; init; }
    public required GarageShop Shop { get; init; }
    public required ShowroomView View { get; init; }

    /// <summary>When the fireworks start. Null if the player hasn't just bought the item.</summary>
    private double? _fireworksTime;

    private bool IsJustBought => _fireworksTime != null;

    protected override Swipe? BackSwipe => null; // dragging turns the item
    protected int ItemId { get; private set; }
    protected abstract bool IsOwned { get; }

    /// <summary>Opens the page. If it's already open, shows another item.</summary>
    /// <param name="isJustBought">Whether to congratulate the player on the purchase of the item.</param>
    protected void ShowItem(int itemId, bool isJustBought)
    {
        ItemId = itemId;
        if (isJustBought) Congratulate();
        if (!IsOpen)
        {
            Open(); // also shows the item
            return;
        }
        OnOpened(); // shows the new item in the hangar
        Refresh();
    }

    private void Congratulate()
    {
        _fireworksTime = Clock.Now + FireworksDelaySeconds;
        AudioController.Instance?.Play(Announcement.Congratulations);
    }

    protected override void ShowValues() => View.Congratulations.IsOn = IsJustBought;

    protected override void OnClosed()
    {
        _fireworksTime = null;
        Hangar.Fireworks.IsOn = false;
        StopTestFire();
        base.OnClosed();
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (!IsOpen) return;
        View.TestFireProgress.FillFraction = Hangar.ShownWeapon?.Progress ?? 0;
        Hangar.Fireworks.IsOn = IsJustBought && Clock.Now >= _fireworksTime;
    }

    public void StartTestFire() => Hangar.ShownWeapon?.StartFire();
    public void StopTestFire() => Hangar.ShownWeapon?.StopFire();
    public void TakeScreenshot() => View.TakeScreenshot();

    public void BuyItem()
    {
        if (TryBuy()) Congratulate();
        Refresh();
    }

    /// <summary>Buys the displayed item.</summary>
    /// <returns>False if the player can't buy it.</returns>
    protected abstract bool TryBuy();

    /// <summary>Selects the vehicle for the next battle, or mounts the cannon on the selected vehicle.</summary>
    public abstract void SelectItem();

    /// <summary>Selects the tapped item. If the player doesn't own it, returns to the previous page.</summary>
    public void OnItemTapped()
    {
        if (IsOwned) SelectItem();
        else GoBack();
    }
}
