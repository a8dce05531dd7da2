using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Net;

/// <summary>The keyed hash that signs requests.</summary>
public static class SecureHash
{
    /// <summary>HMAC-SHA256 in 64 lower-case digits.</summary>
    public static string sha256(string key, string message) =>
        ToHexString(HMACSHA256.HashData(Encoding.ASCII.GetBytes(key), Encoding.ASCII.GetBytes(message)));

    public static string ToHexString(byte[] bytes) => Convert.ToHexStringLower(bytes);
}
