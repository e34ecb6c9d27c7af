namespace Fenwaith.Net;

/// <summary>Prices in coins that the game and the server both subtract, each from its own copy of the player's profile.</summary>
public static class SharedPrices
{
    public const int NickChange = 700_000; // price of a name change. The first one is free.
    public const int Clan = 1_000_000;
}
