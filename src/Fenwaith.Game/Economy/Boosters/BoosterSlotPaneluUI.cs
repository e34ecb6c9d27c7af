namespace Fenwaith.Game;

/// <summary>Page for choosing a booster for one of the selected vehicle's four slots.</summary>
public sealed class BoosterSlotPaneluUI : HangarPage
{
    /// <summary>Delay of the effect behind a booster, until the page has slid in and the player has noticed the boosters.</summary>
    private const double EffectDelaySeconds = 0.833;

    public static BoosterSlotPaneluUI? Instance => Registry<BoosterSlotPaneluUI>.NewestComponent;

    public required GarageManager Hangar { get; init; }
    public required UserSettings Profile { get; init; }
    public required Wallet Wallet { get; init; }
    public required IReadOnlyList<BoosterSlotuUI> Slots { get; init; }
    public required IReadOnlyList<BoosterUI> BoosterTiles { get; init; }
    public required Label KindLabel { get; init; }

    /// <summary>Combined rating of the vehicle and its weapons, which unlocks the stronger boosters.</summary>
    public required Label lblIsVR { get; init; }
    public required Label lblHeader { get; init; }
    public required Label lblDescr { get; init; }
    public required GarageOffer Offer { get; init; }
    public required Node RemoveButton { get; init; }

    /// <summary>Raised when the page shows a slot, with whether the slot is refilled automatically.</summary>
    public event Action<bool>? AutoRefillShown;

    protected override SwipeType TypeOfSwipe => SwipeType.Horizontal;

    private SlotId _selectedSlot = SlotId.slot01;

    /// <summary>The booster that the player has tapped. Null until they tap one.</summary>
    private BoosterId? _tappedBoosterId;
    private Routine? _effectRoutine;

    private VehicleBoosters LoadBoosters() => new(Profile.SelectedTankId, Profile, Wallet);

    public void Open(SlotId slot)
    {
        if (IsOpen && slot == _selectedSlot)
        {
            Close();
            return;
        }
        _selectedSlot = slot;
        _tappedBoosterId = null;
        if (IsOpen) Refresh();
        else Open();
        PlayEffect(EffectDelaySeconds);
    }

    protected override void OnOpened() => Hangar.ShowBesidePanel();

    protected override void ShowValues()
    {
        var boosters = LoadBoosters();
        var (equippedBooster, selectedBooster) = (boosters[_selectedSlot], GetSelectedBooster(boosters));
        foreach (var slot in Slots) slot.Setup(boosters, _selectedSlot);
        foreach (var (tile, kind) in BoosterTiles.Zip(BoosterKinds.GetKinds(_selectedSlot)))
            tile.Show(kind, boosters.IsLocked(new(kind.Id, boosters.TankId)), isSelected: kind == selectedBooster.Kind);
        KindLabel.Text = BoosterTexts.GetSlotName(_selectedSlot);
        lblIsVR.Text = UpgradeRating.ToUiNumber(new VehicleRating(Profile, boosters.TankId).Value);
        RemoveButton.IsOn = !equippedBooster.IsEmpty;
        AutoRefillShown?.Invoke(boosters.IsAutoRefill(_selectedSlot));
        var vehicle = Profile.OwnedVehicles.GetSettings(boosters.TankId);
        lblHeader.Text = selectedBooster.Kind.Name;
        lblDescr.Text = BoosterTexts.GetDescription(selectedBooster.Kind, CameraLens.GetSniperFieldOfView(vehicle.Zoom));
        if (selectedBooster.Id == equippedBooster.Id) Offer.Hide();
        else ShowOffer(boosters, selectedBooster);
    }

    private void ShowOffer(VehicleBoosters boosters, Booster booster)
    {
        if (boosters.IsLocked(booster))
        {
            var rating = UpgradeRating.ToUiNumber(boosters.GetRequiredRating(booster));
            Offer.ShowRefusal(UiText.RequiredRating.Format(rating));
        }
        else if (boosters.IsPurchased(booster.Id)) Offer.ShowAction(UiText.Equip, OnClickEquipButton);
        else Offer.ShowPrice(UiText.BuyAndEquip, booster.Price, OnClickBuyButton);
    }

    /// <summary>Returns the booster that the player has tapped. Until then, returns the one in the slot, or else the weakest one.</summary>
    private Booster GetSelectedBooster(VehicleBoosters boosters)
    {
        var equippedBooster = boosters[_selectedSlot];
        var defaultId = equippedBooster.IsEmpty ? BoosterKinds.GetKinds(_selectedSlot)[0].Id : equippedBooster.Id;
        return new(_tappedBoosterId ?? defaultId, boosters.TankId);
    }

    public void OnClickBooster(int tileIndex)
    {
        _tappedBoosterId = BoosterTiles[tileIndex].Id;
        Refresh();
        PlayEffect();
    }

    /// <summary>Restarts the effect behind the selected booster.</summary>
    private void PlayEffect(double delaySeconds = 0)
    {
        _effectRoutine?.Stop();
        foreach (var tile in BoosterTiles) tile.BoosterEmitter.IsOn = false;
        _effectRoutine = RunAfter(delaySeconds,
            () => BoosterTiles.FirstOrDefault(static tile => tile.SelectionMark.IsOn)?.BoosterEmitter.IsOn = true);
    }

    public void OnClickBuyButton()
    {
        var boosters = LoadBoosters();
        if (!boosters.TryBuyAndEquip(_selectedSlot, GetSelectedBooster(boosters)))
        {
            Refresh();
            return;
        }
        MenuManager.Instance?.PlayAudioCashRegen();
        Close();
    }

    public void OnClickEquipButton()
    {
        var boosters = LoadBoosters();
        boosters[_selectedSlot] = GetSelectedBooster(boosters);
        Close();
    }

    public void OnClickEmptyBooster()
    {
        var boosters = LoadBoosters();
        boosters[_selectedSlot] = new(BoosterId.Empty, boosters.TankId);
        Close();
    }

    public void OnClickAutoRefill(bool isOn) => LoadBoosters().SetAutoRefill(_selectedSlot, isOn);
}
