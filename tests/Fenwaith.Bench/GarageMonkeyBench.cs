using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Clicks and types at random in the garage, with little money, and checks that every purchase costs exactly its price.</summary>
public sealed class GarageMonkeyBench : MonkeyBench
{
    private const int FramesOfPage = 90, FramesToPay = 30 * 20, Wage = 3_000, Golds = 3;

    private static readonly int[] _vehicles = [.. Tanks.ForPlayers.Select(static tank => tank.GetTankID())];

    private static readonly Action<Random>[] _pages =
    [
        static _ => TankSelectorController.Instance!.ShowPanel(),
        static chance => PanelSelectorInfouUI.Instance!.ShowInGarage(_vehicles[chance.Next(_vehicles.Length)]),
        static chance => TankViewerControlleruUI.Instance!.ShowTank(_vehicles[chance.Next(_vehicles.Length)]),
        static chance => UpgradeuUI.Instance!.Open(PossessionsSnapshot.Kinds[chance.Next(PossessionsSnapshot.Kinds.Length)]),
        static chance => UpgradeuUI.Instance!.Open(PossessionsSnapshot.Kinds[chance.Next(PossessionsSnapshot.Kinds.Length)]),
        static chance => BoosterSlotPaneluUI.Instance!.Open((SlotId)chance.Next(1, 5)),
        static _ => VehicleInfoDynauUI.Instance!.ShowPanel(),
    ];

    private readonly List<string> _faults = [];
    private PossessionsSnapshot _lastSnapshot = null!;
    private int _purchases;

    public override void Run(Report report)
    {
        base.Run(report);
        report.Add("purchases", _purchases, "things");
        report.Add("unpaid", _faults.Count, "times");
        foreach (var fault in _faults.Take(8)) Console.Error.WriteLine(fault);
    }

    protected override void OnMenuOpened()
    {
        UserSettings.Instance.HelpHand = 0; // switches off the tutorial's pointing hand, because following it earns coins
        TapPointerController.Instance!.ShowTapPointer();
        _lastSnapshot = new();
    }

    protected override void BeforeFrame(int frame, Random chance)
    {
        if (Scenes.Name != AppConstant.SceneMainMenu || MenuManager.Instance == null) return;
        if (!_lastSnapshot.IsCurrent)
        {
            var now = new PossessionsSnapshot();
            _purchases += now.Since(_lastSnapshot, _faults);
            _lastSnapshot = now;
        }
        if (frame % FramesToPay == 0)
        {
            UserManager.Instance.AddCoins(Wage);
            UserManager.Instance.AddGolds(Golds);
            Clock.Local += TimeSpan.FromMinutes(chance.Next(30));
            _lastSnapshot = new();
        }
        if (frame % FramesOfPage == 0) _pages[chance.Next(_pages.Length)](chance);
    }
}
