"""Catapults of three levels and, as level 0, the enemy's, and the giant: from the side, from the front (down) and from behind (up)."""
from figure import *
LOOK={0:dict(w='#6f5a4a',w2='#4a3a30',w3='#8a705a',hub='#3f4650',stone='#4f5662',pin='#d9584a',rim='#3f4650',flag='#c4473a'),
1:dict(w='#b07a43',w2='#8d5c32',w3='#c9945c',hub='#6f6450',stone='#a89a7e',pin='#f6d36b',rim=None,flag=None),
2:dict(w='#8a6a4a',w2='#654a30',w3='#a3825c',hub='#e3e9ee',stone='#6f6450',pin='#e3e9ee',rim='#a4afb9',flag='#7a52a3'),
3:dict(w='#4a78b5',w2='#2d4f80',w3='#6b9cd8',hub='#f6d36b',stone='fi',pin='#f6d36b',rim='#f6d36b',flag='#f6d36b')}
ROLL={'run_01':(0,-3),'run_02':(15,0),'run_03':(30,3),'run_04':(45,0)}
def side(lv,pose):
    s=new(); k=LOOK[lv]; G=lambda x,y:(x+62,y+119); w0,t=ROLL.get(pose,(0,0)); g=rot(t,0,0,0,0,G); W,W2=k['w'],k['w2']
    def wheel(x,y,r,a):
        s.f=G; s.e(x,y,r,r,k['rim'] or W); s.e(x,y,r*.66,r*.66,'#e0b57a'); d=''
        for i in(0,60,120): u=V(a+i,r*.66); d+='M%g %gL%g %g'%(x-u[0],y-u[1],x+u[0],y+u[1])
        s.l(d,2.4,W2); s.e(x,y,r*.24,r*.24,k['hub'])
    if pose=='die':
        s.f=rot(14,0,0,0,0,G); s.limb('M-44 -6L30 -14',9,W2); s.limb('M-12 -14L6 -46',7,W); s.limb('M18 -16L10 -36',7,W2)
        s.f=rot(-20,0,0,0,0,G); s.limb('M-40 -22L0 -30L8 -24',6,k['w3']); s.f=G; s.e(44,-10,9,9,'#a89a7e')
        wheel(-30,-15,14,20); s.f=lambda x,y:(88+x,113+y); s.e(0,0,17,6.5,W); s.e(0,-1,6,2.4,W2)
        s.f=lambda x,y:(58+x,85+y); s.p('M-12 6C-20 -10 -8 -16 -6 -32C4 -26 6 -16 6 -12C10 -14 10 -20 10 -22C20 -8 16 4 8 8C2 12 -8 12 -12 6Z','fi'); s.p('M-4 7C-8 -2 0 -6 2 -14C8 -4 8 4 4 8Z','#fff3b0',st=0)
    else:
        hit=pose=='attack_02'; s.f=g; s.limb('M-44 -22H42',9,W2); s.limb('M16 -22L2 -62',7,W2); s.limb('M-14 -22L0 -62',7,W)
        if k['flag']: s.limb('M40 -22V-50',2.6,k['w3']); s.p('M41 -51L%d -45L41 -38Z'%54,k['flag'])
        A=rot(180-{'attack_01':-150,'attack_02':165}.get(pose,-108),1,-46,0,0,g); s.f=A
        s.limb('M0 18V-34',6.4,k['w3']); s.p('M-13 -40Q-13 -28 0 -28Q13 -28 13 -40Z',W2)
        if not hit: s.e(0,-44,9.5,9.5,k['stone']); s.p('M-13 -40Q-13 -28 0 -28Q13 -28 13 -40Z',W2)
        s.f=g; s.e(1,-46,4.6,4.6,k['pin']); s.limb('M-34 -22L-40 -34',5,W)
        if hit: s.f=G; s.e(48,-84,9.5,9.5,k['stone']); s.l('M34 -92Q28 -94 22 -94M33 -82Q28 -83 24 -83',3.4,'#fff3da')
        wheel(-28,-15,14.5,w0); wheel(28,-15,14.5,w0)
    put(s,'catapult',lv,'right',pose)
def facing(lv,pose,up):
    s=new(); k=LOOK[lv]; w0,t=ROLL.get(pose,(0,0)); G=lambda x,y:(x*1.04+64,y*1.04+118); g=rot(t*.6,0,0,0,0,G); W,W2=k['w'],k['w2']; hit=pose=='attack_02'; half=pose=='attack_01'
    def wheels(x,y,r,w):  # on edge; its boards wander down, or up from behind
        s.f=G; e='M%g %gq0 -6 %g -6t%g 6v%gq0 6 %g 6t%g -6Z'
        for q in(-x,x): s.p('M%g %gQ%g %g %g %gQ%g %g %g %gV%gQ%g %g %g %gQ%g %g %g %gZ'%(q-w,y-r+6,q-w,y-r,q,y-r,q+w,y-r,q+w,y-r+6,y+r-6,q+w,y+r,q,y+r,q-w,y+r,q-w,y+r-6),k['rim'] or W)
        o=w0/60*9*(-1 if up else 1); s.l(''.join('M%g %gh%g'%(q-w+1,y-r+6+i*9+o%9,2*w-2) for q in(-x,x) for i in range(int(2*r/9))),2,W2)
    def bowl(x,y,r,stone=1):
        if stone: s.e(x,y-r*.45,r*.8,r*.8,k['stone'])
        s.p('M%g %gQ%g %g %g %gQ%g %g %g %gQ%g %g %g %gZ'%(x-r,y-r*.3,x-r,y+r*.8,x,y+r*.8,x+r,y+r*.8,x+r,y-r*.3,x,y+r*.15,x-r,y-r*.3),W2)
    wheels(23,-27,12,4.5); s.f=g
    s.poly([(-21,-18),(21,-18),(17,-40),(-17,-40)],k['w3'])
    if hit and up: s.f=G; s.e(0,-94,6.5,6.5,k['stone']); s.l('M-5 -84v7M5 -84v7',3,'#fff3da'); s.f=g
    def frame(): s.limb('M-17 -22L-12 -64M17 -22L12 -64',6.4,W); s.limb('M-16 -64H16',6.4,W2)
    if up:
        frame()
        if hit: s.limb('M0 -58V-70',6.4,k['w3']); bowl(0,-74,10,0)
        elif half: s.limb('M0 -60V-66',7,k['w3']); bowl(0,-74,13)
        else: s.limb('M0 -60V-34',7,k['w3']); bowl(0,-34,15)
        s.limb('M-24 -17H24',8,W2)
    else:
        if hit: frame(); s.limb('M0 -64V-48',7,k['w3']); bowl(0,-46,12,0)
        else:
            s.limb('M0 -58V%g'%(-80 if half else -72),5.6,k['w3']); bowl(0,-86 if half else -76,12 if half else 10.5); frame(); s.limb('M0 -66V-46',7,k['w3'])
        s.limb('M-24 -17H24',8,W2); s.e(0,-63,4.4,4.4,k['pin'])
    if k['flag']: s.limb('M17 -66V-84',2.4,k['w3']); s.p('M18 -86L30 -81L18 -75Z',k['flag'])
    wheels(28,-15,15,5.5)
    if hit and not up: s.f=G; s.e(0,-22,12,12,k['stone']); s.l('M-7 -40v-7M7 -40v-7',3.4,'#fff3da')
    put(s,'catapult',lv,'up' if up else 'down',pose)
# the giant
K,K2='#b5613a','#8f4828'
LEGS={'idle':((-9,-5),(11,3)),'run_01':((-30,-72),(48,8)),'run_02':((34,-46),(14,-18)),'run_03':((48,8),(-30,-72)),'run_04':((14,-18),(34,-46)),'attack_01':((-24,-22),(20,0)),'attack_02':((-36,-30),(42,-4)),'die':((-6,8),(22,-20))}
def giant(pose):
    s=new(); lf,ln=LEGS[pose]; l=11; hy=-max(foot(lf,l),foot(ln,l))-6; ox={'attack_01':48,'attack_02':38.5,'run_01':49,'run_02':50,'run_03':53,'run_04':50}.get(pose,55); G=lambda x,y:(x*.92+ox,y*.92+118)
    if pose=='die': f0=rot(-90,0,0); G=lambda x,y:(f0(x,y)[0]*.86+117,f0(x,y)[1]*.86+93)
    lean={'attack_01':-6,'attack_02':7.2}.get(pose,6 if 'run' in pose else 0); T=rot(lean,0,hy,0,0,G)
    AF={'idle':(35,60),'run_01':(50,80),'run_02':(38,75),'run_03':(25,70),'run_04':(38,75),'attack_01':(75,150),'attack_02':(95,70),'die':(70,60)}[pose]
    AN={'idle':(-15,25),'run_01':(-45,-5),'run_02':(-5,35),'run_03':(35,80),'run_04':(-5,35),'attack_01':(20,70),'attack_02':(-50,0),'die':(20,30)}[pose]
    x,y=hand((16,-36),AF,16)
    if pose!='die':
        s.f=rot(180-{'idle':172,'run_01':158,'run_02':162,'run_03':166,'run_04':162,'attack_01':172,'attack_02':50}[pose],x,y,0,0,T); s.p('M-3.5 12L-9 -36Q0 -50 9 -36L3.5 12Z','#9a6636'); s.p('M-8 -26l-6 -3 6 -4ZM8 -26l6 -3 -6 -4ZM-8 -34l-6 -5 7 -2ZM8 -34l6 -5 -7 -2Z','#e3e9ee')
    s.f=T; h=arm(s,(16,-36),AF,16,13,K2); s.e(*h,8,8,K2)
    s.f=G; leg(s,(-9,hy),lf,l,15,K2,'#4a3524',11); leg(s,(9,hy),ln,l,15,K,'#5a3a20',11)
    s.f=T; s.p('M-26 -8C-34 -40 -18 -52 0 -52C20 -52 32 -40 26 -8Q24 6 0 6Q-24 6 -26 -8Z',K); s.p('M2 -30Q26 -34 27 -14Q24 2 4 2Z','#d18a5c',st=0,sil=0); s.p('M-27 -9Q0 2 27 -9L28 8L18 14L10 8L2 16L-8 8L-16 14L-27 8Z','#6a6f82'); s.l('M-26 -8Q0 3 26 -8',4,'#f6d36b')
    s.p('M-28 -30Q-30 -54 -6 -52Q2 -44 -4 -32Q-16 -24 -28 -30Z','#6a6f82')
    s.f=rot(-lean,10,-60,0,0,T); s.p('M-12 -2Q-36 -4 -34 -34Q-26 -18 -6 -16Z','#fff3da')
    s.p('M-16 -2C-16 -22 18 -22 18 -2C20 10 14 16 2 16C-10 16 -16 10 -16 -2Z',K); s.p('M-15 2L-6 4L2 6L19 2C22 16 16 26 8 30C-4 26 -14 18 -15 2Z','#3a2a2a'); s.p('M6 8H15L12 12H8Z','#fff3da',st=0)
    if pose=='die': s.l('M4 -6L10 0M10 -6L4 0',2.2)
    else: s.e(9,-3,3.6,3.4,'#ffd84a'); s.l('M2 -9L15 -5',3)
    s.p('M-14 -12L-17 -28L-6 -21L2 -32L9 -21L19 -27L17 -12Q2 -18 -14 -12Z','go')
    s.f=T; x,y=hand((-16,-38),AN,16); arm(s,(-16,-38),AN,16,14,K); s.e(x,y,8.5,8.5,K); put(s,'boss_giant',1,'right',pose)
STEP={'idle':(0,0,0,0),'run_01':(0,9,-3,-2),'run_02':(0,4,-1,1),'run_03':(9,0,3,-2),'run_04':(4,0,1,1),'attack_01':(0,0,0,0),'attack_02':(0,2,0,2)}
def giant_facing(pose,up):
    s=new(); a,b,sway,rise=STEP[pose]; m=-1 if up else 1; G=lambda x,y:(x*.9+64,y*.9+118); T=rot(sway*1.5,0,-26-rise,0,0,lambda x,y:G(x*m,y)); run='run' in pose; sw=0 if not run else {'run_01':1,'run_02':.3,'run_03':-1,'run_04':-.3}[pose]*m; half=pose=='attack_01'; hit=pose=='attack_02'
    def club():
        el,h,an=((-40,-34),(-38,-12+sw*4),210) if not(half or hit) else ((-43,-46),(-41,-60),196) if half or up else ((-34,-22),(-18,-8),20)
        if hit and up: el,h,an=(-42,-46),(-36,-62),176
        s.f=rot(180-an,*h,0,0,T); j=.8 if half or hit else 1; s.p('M-3.5 %gL-9 %gQ0 %g 9 %gL3.5 %gZ'%(12*j,-36*j,-50*j,-36*j,12*j),'#9a6636'); s.p('M-8 %gl-6 -3 6 -4ZM8 %gl6 -3 -6 -4Z'%(-27*j,-27*j),'#e3e9ee'); s.f=T
        s.limb('M-23 -38L%g %gL%g %g'%(*el,*h),13.5,K); s.e(*h,8.5,8.5,K)
    def other(): s.f=T; s.limb('M23 -38L39 -28L%g %g'%(37,-10-sw*5),13.5,K2); s.e(37,-10-sw*5,8.5,8.5,K2)
    if up: other()
    if up and(half or hit): club()
    s.f=G
    for x,l in sorted(((-12,a),(12,b)),key=lambda q:-q[1]):
        s.limb('M%g %gV%g'%(x*.9,-26-rise,-8-l),15,K2 if l>3 else K); s.e(x*1.08,-6-l,9.5,6.5,'#4a3524' if l>3 else '#5a3a20')
    s.f=T; s.p(sym('M0 -52C22 -52 32 -40 27 -8Q24 6 0 6'),K)
    if not up: s.p(sym('M0 -34Q16 -34 18 -14Q16 0 0 0'),'#d18a5c',st=0,sil=0)
    s.p(sym('M0 -4Q16 -4 27 -9L28 8L18 14L9 8L0 15'),'#6a6f82'); s.l('M-26 -8Q0 3 26 -8',4,'#f6d36b'); s.p(both('M12 -52Q32 -54 31 -32Q20 -24 10 -32Z'),'#6a6f82')
    if up: s.l('M0 -30V-12',2.2,K2)
    if not up: other()
    if not(up and(half or hit)): club()
    s.f=rot(-sway*1.2,0,-58,0,0,T); s.p(both('M14 -2Q34 -4 32 -33Q24 -18 8 -16Z'),'#fff3da'); s.p(sym('M0 -18C16 -18 20 -8 18 2Q15 16 0 16'),K)
    if up: s.p(sym('M0 -12L17 -10Q21 6 14 16Q6 21 0 19'),'#3a2a2a')
    else:
        s.p(sym('M0 6L7 3L18 0C21 14 14 24 0 30'),'#3a2a2a'); s.p('M-6 10H6L3 14H-3Z','#fff3da',st=0); s.e(-7,-3,3.6,3.4,'#ffd84a'); s.e(7,-3,3.6,3.4,'#ffd84a'); s.l(both('M3 -6L13 -10'),3)
    s.p(sym('M0 -30L8 -20L17 -27L16 -10Q8 -15 0 -15'),'go'); put(s,'boss_giant',1,'up' if up else 'down',pose)
for pose in POSES:
    giant(pose)
    if pose!='die': giant_facing(pose,0); giant_facing(pose,1)
    for lv in(0,1,2,3):
        side(lv,pose)
        if pose!='die': facing(lv,pose,0); facing(lv,pose,1)
