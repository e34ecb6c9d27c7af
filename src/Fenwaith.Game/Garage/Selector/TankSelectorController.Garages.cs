namespace Fenwaith.Game;

// Click handlers for the garages' buttons. A garage without vehicles doesn't open.
public sealed partial class TankSelectorController
{
    public void OnClickGood() => OnClickGarage(GarageEnum.Good);
    public void OnCLickNeutral() => OnClickGarage(GarageEnum.Neutral);
    public void OnCLickBad() => OnClickGarage(GarageEnum.Bad);
    public void OnCLickRaider() => OnClickGarage(GarageEnum.Raider);
    public void OnCLickMerc() => OnClickGarage(GarageEnum.Merc);

    public void OnClickDeutchWW2Garage() => OnClickGarage(GarageEnum.DeutchWW2);
    public void OnClickCCCPWW2Garage() => OnClickGarage(GarageEnum.RussiaWW2);
    public void OnClickUsWW2Garage() => OnClickGarage(GarageEnum.UsWW2);
    public void OnClickBritainWW2Garage() => OnClickGarage(GarageEnum.BritainWW2);

    public void OnClickDeutchWW2EXPGarage() => OnClickGarage(GarageEnum.DeutchWW2EXP);
    public void OnClickCCCPWW2EXPGarage() => OnClickGarage(GarageEnum.RussiaWW2EXP);
    public void OnClickUsWW2EXPGarage() => OnClickGarage(GarageEnum.UsWW2EXP);
    public void OnClickBritainEXPWW2Garage() => OnClickGarage(GarageEnum.BritainWW2EXP);

    public void OnClickDeutchWW2TDGarage() => OnClickGarage(GarageEnum.DeutchWW2TD);
    public void OnClickCCCPWW2TDGarage() => OnClickGarage(GarageEnum.RussiaWW2TD);
    public void OnClickUsWW2TDGarage() => OnClickGarage(GarageEnum.UsWW2TD);

    public void OnClickNatoCWGarage() => OnClickGarage(GarageEnum.NatoModern);
    public void OnClickRussiaCWGarage() => OnClickGarage(GarageEnum.RussiaModern);
    public void OnClickDeutchCWGarage() => OnClickGarage(GarageEnum.DeutchModern);
    public void OnClickAceGarage() => OnClickGarage(GarageEnum.ACETanks);

    public void OnClickEliteDrones() => OnClickGarage(GarageEnum.Elite);
    public void OnClick001Drones() => OnClickGarage(GarageEnum.d01);
    public void OnClick002Drones() => OnClickGarage(GarageEnum.d02);
    public void OnClick003Drones() => OnClickGarage(GarageEnum.d03);
}
