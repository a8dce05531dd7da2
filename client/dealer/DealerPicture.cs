using System.Numerics;

namespace Quillmoor.Dealer;

/// <summary>All that a surface needs to draw a dealer at one moment.</summary>
/// <param name="Model">Who is drawn.</param>
/// <param name="Bones">Where his bones are.</param>
/// <param name="View">From where he is seen.</param>
sealed record DealerPicture(DealerModel Model, Matrix4x4[] Bones, DealerView View);
