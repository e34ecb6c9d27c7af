namespace Fenwaith.Game;

/// <summary>
/// Names and descriptions of the boosters. Each slot takes one kind of booster, and there are five boosters of each kind.
/// </summary>
public static class BoosterTexts
{
    public const int BoostersPerKind = 5;

    private static readonly Phrase _damageText = new("+{0}% cannon damage for one battle.", "+{0}% к урону пушки на один бой.");
    private static readonly Phrase _armorText = new("+{0}% hit points for one battle.", "+{0}% к прочности машины на один бой.");
    private static readonly Phrase _speedText = new("+{0}% speed for one battle.", "+{0}% к скорости на один бой.");
    private static readonly Phrase _fuelText = new("+{0}% speed for one battle. Fires on your vehicle go out at once.", "+{0}% к скорости на один бой. Пожар на машине сразу гаснет.");
    private static readonly Phrase _viewRangeText = new("+{0} m view range for one battle.", "+{0} м к дальности обзора на один бой.");
    private static readonly Phrase _zoomText = new("+{0} m view range and +{1}% scope zoom for one battle.", "+{0} м к дальности обзора и +{1}% к увеличению прицела на один бой.");

    private static readonly Phrase[] _kindNames =
        [new("Ammunition", "Снаряды"), new("Armor plates", "Бронелисты"), new("Engine", "Двигатель"), new("Optics", "Оптика")];

    private static readonly Dictionary<BoosterId, Phrase> _boosterNames = new()
    {
        [BoosterId.AmmoHE] = new("Hardened core", "Закалённый сердечник"),
        [BoosterId.AmmoAP] = new("Dense core", "Плотный сердечник"),
        [BoosterId.AmmoCM] = new("Double charge", "Двойной заряд"),
        [BoosterId.Ammo4] = new("Hot charge", "Горячий заряд"),
        [BoosterId.Ammo5] = new("Star metal", "Звёздный металл"),
        [BoosterId.Armor1] = new("Steel mesh", "Стальные экраны"),
        [BoosterId.Armor2] = new("Ribbed plates", "Ребристые плиты"),
        [BoosterId.Armor3] = new("Layered plates", "Многослойные плиты"),
        [BoosterId.Armor4] = new("Ceramic tiles", "Керамика"),
        [BoosterId.Armor5] = new("Living armor", "Живая броня"),
        [BoosterId.Filter] = new("Fresh filters", "Новые фильтры"),
        [BoosterId.Oil] = new("Thin oil", "Жидкое масло"),
        [BoosterId.Fuel] = new("Cold fuel", "Холодное топливо"),
        [BoosterId.Engine4] = new("Second pump", "Второй насос"),
        [BoosterId.Engine5] = new("Racing gears", "Гоночные шестерни"),
        [BoosterId.ViewRange1] = new("Clean lenses", "Чистые линзы"),
        [BoosterId.ViewRange2] = new("Long lens", "Длинный объектив"),
        [BoosterId.ViewRange3] = new("Night lens", "Ночная линза"),
        [BoosterId.ViewRange4] = new("Steady hand", "Твёрдая рука"),
        [BoosterId.ViewRange5] = new("Hawk's eye", "Соколиный глаз"),
    };

    public static Phrase GetKindName(SlotId slot) => _kindNames[(int)slot - 1];
    public static Phrase GetName(BoosterId id) => _boosterNames[id];

    /// <summary>The boosters that fit into a slot, weakest first.</summary>
    public static IEnumerable<BoosteruUI> GetBoosters(SlotId slot, int tankId)
    {
        var firstId = ((int)slot - 1) * BoostersPerKind + 1;
        return Enumerable.Range(firstId, BoostersPerKind)
            .Select(id => BoosteruUI.CreateBooster((BoosterId)id, tankId))
            .OrderBy(static booster => booster.VRcoefToUnlock);
    }

    /// <summary>Short text for a booster's tile, such as "+5%".</summary>
    public static string GetEffectText(BoosteruUI booster)
    {
        if (booster.IsEmpty) return "";
        if (booster.ViewRangeFactor > 0) return "+" + UiText.Metres.Format(booster.ViewRangeFactor);
        return string.Create(CultureInfo.InvariantCulture, $"+{GetEffectPercent(booster)}%");
    }

    public static string GetDescription(BoosteruUI booster) => booster switch
    {
        { ShellDamageFactor: > 0 } => _damageText.Format(GetEffectPercent(booster)),
        { ArmorFactor: > 0 } => _armorText.Format(GetEffectPercent(booster)),
        { Id: BoosterId.Fuel } => _fuelText.Format(GetEffectPercent(booster)),
        { SpeedFactor: > 0 } => _speedText.Format(GetEffectPercent(booster)),
        _ when GetZoomPercent(booster) is > 0 and var percent => _zoomText.Format(booster.ViewRangeFactor, percent),
        _ => _viewRangeText.Format(booster.ViewRangeFactor),
    };

    /// <summary>How much stronger the booster's scope is than the vehicle's own, in per cent. Negative if it is weaker.</summary>
    private static int GetZoomPercent(BoosteruUI booster)
    {
        var vehicle = UserSettings.Instance.OwnedVehicles.GetSettings(booster.TankId);
        var vehicleFieldOfView = CameraLens.GetSniperFieldOfView(vehicle.rangeZoom);
        return (int)MathF.Round((vehicleFieldOfView / booster.SniperFieldOfView - 1) * 100);
    }

    private static int GetEffectPercent(BoosteruUI booster)
    {
        var factor = Math.Max(booster.ShellDamageFactor, Math.Max(booster.ArmorFactor, booster.SpeedFactor));
        return (int)MathF.Round((factor - 1) * 100);
    }
}
