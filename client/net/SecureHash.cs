using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Net;

/// <summary>The keyed hash that signs requests.</summary>
public static class SecureHash
{
    /// <summary>HMAC-SHA256 in 64 lower-case digits. The first text is the key of the hash, the second the message.</summary>
    public static string sha256(string str, string key) =>
        ToHexString(HMACSHA256.HashData(Encoding.ASCII.GetBytes(str), Encoding.ASCII.GetBytes(key)));

    public static string ToHexString(byte[] bytes) => Convert.ToHexStringLower(bytes);
}
