namespace Fenwaith.Game;

/// <summary>Page for choosing a booster for one of the selected vehicle's four slots.</summary>
public sealed class BoosterSlotPaneluUI : HangarPage
{
    /// <summary>Delay of the effect behind a booster, until the page has slid in and the player has noticed the boosters.</summary>
    private const double EffectDelaySeconds = 0.833;

    public static BoosterSlotPaneluUI? Instance => Registry<BoosterSlotPaneluUI>.NewestComponent;

    public required IReadOnlyList<BoosterSlotuUI> Slots { get; init; }
    public required IReadOnlyList<BoosterUI> BoosterTiles { get; init; }
    public required Label KindLabel { get; init; }

    /// <summary>Combined rating of the vehicle and its weapons, which unlocks the stronger boosters.</summary>
    public required Label lblIsVR { get; init; }
    public required Label lblHeader { get; init; }
    public required Label lblDescr { get; init; }
    public required GarageOffer Offer { get; init; }
    public required Node RemoveButton { get; init; }

    /// <summary>Shows whether the slot is refilled automatically.</summary>
    public required Action<bool> ShowAutoRefill { get; init; }

    protected override SwipeType TypeOfSwipe => SwipeType.Horizontal;

    private SlotId _selectedSlot = SlotId.slot01;
    private BoosterId _selectedBoosterId;
    private Routine? _effectRoutine;

    private static int TankId => UserSettings.Instance.SelectedTankId;
    private static BoosterManagerUUI Boosters => new(TankId);
    private BoosteruUI SelectedBooster => BoosteruUI.CreateBooster(_selectedBoosterId, TankId);

    public void Open(SlotId slot)
    {
        if (ShowNow && slot == _selectedSlot)
        {
            HidePanel();
            return;
        }
        _selectedSlot = slot;
        _selectedBoosterId = BoosterId.Empty;
        if (ShowNow) Refresh();
        else ShowPanel();
        PlayEffect(EffectDelaySeconds);
    }

    protected override void OnOpened() => GarageManager.Instance?.ShowBesidePanel();

    protected override void Show()
    {
        var boosters = Boosters;
        var slotBooster = boosters.GetSlotBooster(_selectedSlot)!;
        BoosteruUI[] availableBoosters = [.. BoosterTexts.GetBoosters(_selectedSlot, TankId)];
        if (_selectedBoosterId == BoosterId.Empty) _selectedBoosterId = slotBooster.IsEmpty ? availableBoosters[0].Id : slotBooster.Id;
        foreach (var slot in Slots) slot.Setup(boosters, _selectedSlot);
        for (var i = 0; i < BoosterTiles.Count; i++)
        {
            var booster = availableBoosters[i];
            BoosterTiles[i].Show(booster, boosters.IsLocked(booster), isSelected: booster.Id == _selectedBoosterId);
        }
        KindLabel.Text = BoosterTexts.GetKindName(_selectedSlot);
        lblIsVR.Text = UpgradeRating.ToUiNumber(VehicleSummary.GetRating(TankId));
        RemoveButton.IsOn = !slotBooster.IsEmpty;
        ShowAutoRefill(boosters.IsAutoRefill(_selectedSlot));
        ShowSelectedBooster(boosters, isEquipped: slotBooster.Id == _selectedBoosterId);
    }

    /// <summary>Shows what the selected booster does and how the player can get it.</summary>
    private void ShowSelectedBooster(BoosterManagerUUI boosters, bool isEquipped)
    {
        var booster = SelectedBooster;
        lblHeader.Text = BoosterTexts.GetName(_selectedBoosterId);
        lblDescr.Text = BoosterTexts.GetDescription(booster);
        if (isEquipped) Offer.Hide();
        else if (boosters.IsLocked(booster))
        {
            var rating = UpgradeRating.ToUiNumber(boosters.GetLockVR(booster));
            Offer.ShowRefusal(UiText.RequiredRating.Format(rating));
        }
        else if (boosters.IsPurchased(_selectedBoosterId)) Offer.ShowAction(UiText.Equip, OnClickEquipButton);
        else Offer.ShowPrice(UiText.BuyAndEquip, booster.Price, OnClickBuyButton);
    }

    public void OnClickBooster(int tileIndex)
    {
        _selectedBoosterId = BoosterTiles[tileIndex].Id;
        Refresh();
        PlayEffect();
    }

    /// <summary>Restarts the effect behind the selected booster.</summary>
    private void PlayEffect(double delaySeconds = 0)
    {
        _effectRoutine?.Stop();
        foreach (var tile in BoosterTiles) tile.BoosterEmitter.IsOn = false;
        _effectRoutine = RunAfter(delaySeconds,
            () => BoosterTiles.FirstOrDefault(tile => tile.Id == _selectedBoosterId)?.BoosterEmitter.IsOn = true);
    }

    public void OnClickBuyButton()
    {
        var (boosters, booster) = (Boosters, SelectedBooster);
        if (boosters.IsPurchased(booster.Id) || boosters.IsLocked(booster) || !boosters.Purchase(booster))
        {
            Refresh();
            return;
        }
        MenuManager.Instance?.PlayAudioCashRegen();
        OnClickEquipButton();
    }

    public void OnClickEquipButton()
    {
        Boosters.SetBoosterToSlot(_selectedSlot, SelectedBooster);
        HidePanel();
    }

    public void OnClickEmptyBooster()
    {
        Boosters.SetBoosterToSlot(_selectedSlot, BoosteruUI.CreateBooster(BoosterId.Empty, TankId));
        HidePanel();
    }

    public void OnClickAutoRefill(bool isOn) => Boosters.SetSlotAutoRefill(_selectedSlot, isOn);
}
