using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Finds accounts and knows who proves to be whom.</summary>
public sealed class Accounts(Database database, Vault vault)
{
    /// <summary>Games before it can't play with the others any more.</summary>
    public const int OldestVersion = 94;

    /// <summary>Names that differ only in their case or in how their letters are written are the same name.</summary>
    public static string KeyOf(string nick) => nick.Normalize(NormalizationForm.FormKC).ToUpperInvariant();

    public Task<Account?> Find(string nick) => database.Read(transaction => Find(transaction, nick));

    /// <summary>Also by a former name: a machine on which he was not renamed still knows that one, and nobody else gets it.</summary>
    public static async Task<Account?> Find(Transaction transaction, string nick)
    {
        var named = new { key = KeyOf(nick) };
        return await transaction.Row($"SELECT {Account.Columns} FROM account WHERE nick_key = @key", named, Account.Read)
            ?? await transaction.Row($"SELECT {Account.Columns} FROM account WHERE id = (SELECT account_id FROM former_nick WHERE nick_key = @key)", named, Account.Read);
    }

    /// <returns>Whether the name was free.</returns>
    public Task<bool> Create(string nick, string password) => database.Write(async transaction => await Find(transaction, nick) == null && await transaction.Do(
        "INSERT INTO account (nick, nick_key, password) VALUES (@nick, @key, @closed) ON CONFLICT DO NOTHING",
        new { nick, key = KeyOf(nick), closed = vault.Close(password) }) == 1);

    /// <summary>From the next request on the owner enciphers with it.</summary>
    public async Task<bool> SetPassword(Account account, string password) => await database.Write(transaction => transaction.Do(
        "UPDATE account SET password = @closed WHERE id = @Id", new { closed = vault.Close(password), account.Id })) == 1;

    public static async Task<bool> SetMail(Transaction transaction, Account account, string mail) =>
        await transaction.Do("UPDATE account SET mail = @mail WHERE id = @Id", new { mail = mail.ToLowerInvariant(), account.Id }) == 1;

    /// <summary>For a letter to its owner, and for nothing else.</summary>
    public string PasswordOf(Account account) => vault.Open(account.Password);

    /// <summary>What the owner of an account enciphers his fields with.</summary>
    public Cipher CipherOf(Account account) => Cipher.Of(vault.Open(account.Password));

    /// <summary>The account of that name, if the sender has enciphered the right text with its password.</summary>
    /// <param name="proof">What has to come out; without it the name.</param>
    public async Task<(Account Account, Cipher Cipher)?> Prove(string? nick, string? enciphered, string? proof = null)
    {
        if (string.IsNullOrEmpty(nick) || await Find(nick) is not { } account) return null;
        var cipher = CipherOf(account);
        return cipher.Decipher(enciphered) == (proof ?? nick) ? (account, cipher) : null;
    }
}
