using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Tells the server of balances and of what changed them. The purse itself has changed before.</summary>
public sealed partial class BackEndManager
{
    public void SaveCoins(int coins) => Ask(Scripts.SaveCoins, new() { { "coins", coins } }, static reply => Log("Coins saved" + reply));
}
