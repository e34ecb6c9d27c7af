namespace Fenwaith.Game;

/// <summary>Page for buying and equipping boosters, in one of the selected vehicle's four slots at a time.</summary>
public class BoosterPage : HangarPage
{
    private const double EffectDelaySeconds = 0.833; // until the page has slid in and the player has noticed the boosters

    public required HangarDisplay Hangar { get; init; }
    public required UserSettings Profile { get; init; }
    public required Wallet Wallet { get; init; }
    public required IReadOnlyList<BoosterSlotView> Slots { get; init; }
    public required IReadOnlyList<BoosterTile> BoosterTiles { get; init; } // as many as each slot has boosters
    public required Label KindLabel { get; init; }
    public required Label RatingLabel { get; init; } // the rating that unlocks stronger boosters
    public required Label NameLabel { get; init; }
    public required Label DescriptionLabel { get; init; }

    public required GarageOffer Offer { get; init; }
    public required Node RemoveButton { get; init; }

    private SlotId _selectedSlot = BoosterSlot.Ammunition;
    private BoosterId? _tappedBooster; // null until the player taps one
    private Routine? _effectRoutine;

    /// <summary>Raised when the page shows a slot, with whether the slot is refilled automatically.</summary>
    public event Action<bool>? AutoRefillShown;

    protected override SwipeType TypeOfSwipe => SwipeType.Horizontal;

    /// <summary>Opens the page for a slot. If it is already open for this one, closes it.</summary>
    public void Open(SlotId slot)
    {
        if (IsOpen && slot == _selectedSlot)
        {
            Close();
            return;
        }
        _selectedSlot = slot;
        _tappedBooster = null;
        if (IsOpen) Refresh();
        else Open();
        PlayEffect(EffectDelaySeconds);
    }

    protected override void OnOpened() => Hangar.Show(PathEnum.BesidePanel);

    protected override void ShowValues()
    {
        var boosters = LoadBoosters();
        var shop = CreateShop(boosters);
        var shownId = GetShownId(boosters);
        ShowSlot(boosters);
        foreach (var (tile, kind) in BoosterTiles.Zip(BoosterKinds.GetKinds(_selectedSlot)))
        {
            var isLocked = shop.IsLocked(new Booster(kind.Id, boosters.TankId));
            tile.Show(kind, isLocked, isSelected: kind.Id == shownId);
        }
        ShowDetails(new Booster(shownId, boosters.TankId), boosters, shop);
    }

    /// <summary>Loads the boosters each time, because the player may have selected another vehicle.</summary>
    private VehicleBoosters LoadBoosters() => new(Profile.SelectedTankId, Profile);

    private BoosterShop CreateShop(VehicleBoosters boosters) =>
        new(boosters, Wallet, Registry<BackEndManager>.NewestComponent);

    /// <summary>Returns the displayed booster: at first the one in the slot, or else the weakest one.</summary>
    private BoosterId GetShownId(VehicleBoosters boosters)
    {
        if (_tappedBooster is { } tappedBooster) return tappedBooster;
        var equippedBooster = boosters[_selectedSlot];
        return equippedBooster.IsEmpty ? BoosterKinds.GetKinds(_selectedSlot)[0].Id : equippedBooster.Id;
    }

    private void ShowSlot(VehicleBoosters boosters)
    {
        foreach (var slot in Slots) slot.Setup(boosters, _selectedSlot);
        KindLabel.Text = BoosterTexts.GetSlotName(_selectedSlot);
        RatingLabel.Text = UpgradeRating.ToUiNumber(new VehicleRating(Profile, boosters.TankId).Value);
        RemoveButton.IsOn = !boosters[_selectedSlot].IsEmpty;
        AutoRefillShown?.Invoke(boosters.IsAutoRefill(_selectedSlot));
    }

    private void ShowDetails(Booster booster, VehicleBoosters boosters, BoosterShop shop)
    {
        var vehicle = Profile.OwnedVehicles.GetSettings(boosters.TankId);
        NameLabel.Text = booster.Kind.Name;
        DescriptionLabel.Text = BoosterTexts.GetDescription(booster.Kind, CameraLens.GetSniperFieldOfView(vehicle.Zoom));

        // Show the rating that a locked booster requires, or a button that equips or buys the booster.
        var isEquipped = booster.Id == boosters[_selectedSlot].Id;
        if (isEquipped) Offer.Hide();
        else if (shop.IsLocked(booster))
            Offer.ShowRefusal(UiText.RequiredRating.Format(UpgradeRating.ToUiNumber(shop.GetRequiredRating(booster))));
        else if (boosters.IsPurchased(booster.Id)) Offer.ShowAction(UiText.Equip, OnClickEquipButton);
        else Offer.ShowCoinPrice(UiText.BuyAndEquip, booster.Price, OnClickBuyButton);
    }

    private void PlayEffect(double delaySeconds = 0)
    {
        _effectRoutine?.Stop();
        foreach (var tile in BoosterTiles) tile.BoosterEmitter.IsOn = false;
        _effectRoutine = RunAfter(delaySeconds, () =>
        {
            var shownId = GetShownId(LoadBoosters());
            BoosterTiles.FirstOrDefault(tile => tile.Id == shownId)?.BoosterEmitter.IsOn = true;
        });
    }

    public void OnClickBooster(int tileIndex)
    {
        _tappedBooster = BoosterTiles[tileIndex].Id;
        Refresh();
        PlayEffect();
    }

    public void OnClickBuyButton()
    {
        var boosters = LoadBoosters();
        var booster = new Booster(GetShownId(boosters), boosters.TankId);
        if (CreateShop(boosters).TryBuyAndEquip(_selectedSlot, booster))
        {
            MenuSounds.PlayPurchase();
            Close();
        }
        else Refresh();
    }

    public void OnClickEquipButton() => Equip(GetShownId(LoadBoosters()));
    public void OnClickRemoveButton() => Equip(BoosterId.Empty);

    private void Equip(BoosterId id)
    {
        var boosters = LoadBoosters();
        boosters[_selectedSlot] = new Booster(id, boosters.TankId);
        Close();
    }

    public void OnClickAutoRefill(bool isOn) => LoadBoosters().SetAutoRefill(_selectedSlot, isOn);
}
