namespace Fenwaith.Game;

/// <summary>Why the player couldn't switch to another account.</summary>
internal enum SwitchRefusal { NoConnection, OrderPending, OutdatedVersion, TooManyTries, NoSuchAccount, WrongPassword, Banned }
